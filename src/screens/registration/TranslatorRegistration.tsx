import { useState, type ComponentProps } from 'react';
import {
  ChoiceField,
  EmptyState,
  FormPage,
  FieldGroup,
  SceneFrame,
  Spinner,
  TextField,
  useImpliedCity,
  useField,
  useIsMissing,
  type Form,
  type LocationRecord,
} from '@/components';
import { isEmailAddress } from '@/core/emailAddress';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { recordsIn, showMessageDelayed, useLoaded } from '@/store/kit';
import { TranslatorService, type CandidateField } from '@/store/translators';
import { canSignIn } from '@/store/session/tokens';
import { FormAddressField, newPassword, PageButtons, useFormStep } from './formParts';
import { leaveForm, usePersistedForm, type PersistedForm } from './persistedForm';
import { useFormSubmit } from './useFormSubmit';

type Choice = { id: number | string; name: string };
type Answer = string | Choice | readonly Choice[] | LocationRecord | undefined;
/** The applicant's answers, by the keys of the questions. */
type Answers = Record<string, Answer>;

/** Question types with a list of choices, and whether several can be selected. */
const pickerTypes: Record<string, 'single' | 'multiple'> = {
  dropdown: 'single',
  travel_mode: 'single',
  multiselect: 'multiple',
  languages: 'multiple',
  levels: 'multiple',
  dialects: 'multiple',
};

/** Text field settings by question type. */
const inputProps: Record<string, object> = {
  email: { keyboardType: 'email-address', autoCapitalize: 'none', autoComplete: 'email' },
  phone: { keyboardType: 'phone-pad', autoComplete: 'tel' },
  textarea: { multiline: true },
  password: newPassword,
};

const isShown = ({ field }: CandidateField) =>
  field?.is_for_interpreter === true && field.type !== 'generic_layman_certificate';

/** The application form for interpreters. The recruitment system defines the questions. */
export function TranslatorRegistration() {
  const {
    data: fields,
    failure,
    reload,
  } = useLoaded(async () =>
    recordsIn((await TranslatorService.dynamicFields()).candidate_fields).filter(isShown),
  );
  // Incremented after the form was sent, to remount it: the scene stays mounted, and the address
  // field keeps its own text.
  const [sentCount, setSentCount] = useState(0);

  return (
    <SceneFrame hideUrgentInfoBox hideChatBar onPressedBack={leaveForm}>
      {failure && <EmptyState text={failure.message} onPress={reload} />}
      {fields?.length === 0 && <EmptyState icon="document-outline" text={get('NO_DATA')} />}
      {!!fields?.length && (
        <Application key={sentCount} fields={fields} onDone={() => setSentCount(sentCount + 1)} />
      )}
      <Spinner visible={!fields && !failure} />
    </SceneFrame>
  );
}

const noAnswers: Answers = {};

const isEmpty = (answer: Answer) =>
  !answer ||
  (Array.isArray(answer) && !answer.length) ||
  (typeof answer === 'object' && 'address' in answer && !answer.address);

const isMissingOrInvalid = ({ is_required, field }: CandidateField, answer: Answer) => {
  if (isEmpty(answer)) return is_required;
  // Check the e-mail address: with a wrong one, the applicant could neither sign in nor receive an
  // answer.
  return field.type === 'email' && !isEmailAddress(answer as string);
};

type ApplicationProps = { fields: readonly CandidateField[]; onDone: () => void };

function Application({ fields, onDone }: ApplicationProps) {
  const form = usePersistedForm({
    scene: 'translatorRegistration',
    defaults: noAnswers,
    unsavedFields: fields
      .filter(({ field }) => field.type === 'password')
      .map(({ field }) => field.key),
  });
  return form && <Questions form={form} fields={fields} onDone={onDone} />;
}

function Questions({ form, fields, onDone }: ApplicationProps & { form: PersistedForm<Answers> }) {
  const { isSending, send } = useFormSubmit();
  const page = useFormStep(form, (answers) =>
    fields
      .filter((each) => isMissingOrInvalid(each, answers[each.field.key]))
      .map(({ field }) => field.key),
  );

  const submit = () => {
    const answers = form.get();
    return send(() => TranslatorService.apply(answers), {
      wasSaved: async () => {
        const [email, password] = ['email', 'password'].map((type) => {
          const key = fields.find(({ field }) => field.type === type)?.field.key;
          return key && form.get()[key];
        });
        return !!email && !!password && canSignIn(email as string, password as string);
      },
      request: answers,
      onDone() {
        form.forget();
        onDone();
        showMessageDelayed('success', get('SUCCESS_REGISTRATION'));
      },
    });
  };
  return (
    <>
      <FormPage
        form={page}
        onSubmit={() => void submit()}
        renderButtons={(button) => <PageButtons title="SUBMIT" {...button} />}
      >
        {fields.map((field) => (
          <FieldGroup key={field.id} form={page} fields={[field.field.key]}>
            <AnswerField form={page} {...field} />
          </FieldGroup>
        ))}
      </FormPage>
      <Spinner visible={isSending} />
    </>
  );
}

type Place = LocationRecord | undefined;
type PlaceProps = Omit<ComponentProps<typeof FormAddressField<Answers>>, 'address'> & {
  answer: Place;
};

/**
 * An address field. If the user changes the address, the city that was found for the previous one
 * is removed.
 */
function PlaceField({ answer, onChange, ...field }: PlaceProps) {
  const { address = '', city = '' } = answer ?? {};
  const impliedCity = useImpliedCity({ address, city });
  const setAnswer = (location: LocationRecord) => {
    const found = impliedCity(location, address);
    onChange(found ? { ...location, city: found } : { address: location.address, city: '' });
  };
  return <FormAddressField {...field} address={address} onChange={setAnswer} />;
}

const summaryOf = (chosen: readonly Choice[]) => {
  const [first, ...others] = chosen;
  return others.length ? `${first.name}, ${others.length}+` : first?.name;
};

function AnswerField({ form, is_required, field }: CandidateField & { form: Form<Answers> }) {
  const { key, label, hint, type, choices } = field;
  const answer = useField(form, (answers) => answers[key]);
  const isMissing = useIsMissing(form, key);
  const setAnswer = (next: Answer) => form.set({ [key]: next });
  const fieldProps = { title: label, hint, isRequired: is_required, isMissing };

  if (type === 'address')
    return (
      <PlaceField
        {...fieldProps}
        form={form}
        field={key}
        answer={answer as Place}
        onChange={setAnswer}
      />
    );
  const pickerType = Object.hasOwn(pickerTypes, type) && pickerTypes[type];
  if (!pickerType)
    return (
      <TextField
        {...fieldProps}
        missingText={type === 'email' && answer ? get('INVALID_EMAIL_ADDRESS') : undefined}
        value={(answer as string) ?? ''}
        // Trim e-mail addresses: keyboards add a space after a suggestion.
        onChangeText={(text) => setAnswer(type === 'email' ? text.trim() : text)}
        {...(Object.hasOwn(inputProps, type) && inputProps[type])}
      />
    );

  const chosen = answer ? ([answer].flat() as Choice[]) : [];
  return (
    <ChoiceField
      {...fieldProps}
      value={summaryOf(chosen)}
      onPress={() =>
        Router.open('selectChoices', {
          title: label,
          choices: choices ?? [],
          initialChoices: chosen,
          pickerType,
          onFinish: (next: Choice[]) => setAnswer(pickerType === 'single' ? next[0] : next),
        })
      }
    />
  );
}
