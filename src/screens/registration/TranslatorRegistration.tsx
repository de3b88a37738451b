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
import { canSignIn } from '@/store/user/registration';
import { AddressField, newPassword, PageButtons } from './fields';
import {
  forgetOpenForm,
  usePersistedForm,
  useFormStep,
  useFormSubmit,
  type PersistedForm,
} from './form';

type Choice = { id: number | string; name: string };
type Answer = string | Choice | readonly Choice[] | LocationRecord | undefined;
/** By the keys of what is asked. */
type Answers = Record<string, Answer>;

/** The kinds that are chosen from a list: one, or several. */
const pickers: Record<string, 'single' | 'multiple'> = {
  dropdown: 'single',
  travel_mode: 'single',
  multiselect: 'multiple',
  languages: 'multiple',
  levels: 'multiple',
  dialects: 'multiple',
};

/** How some kinds of text are typed. */
const inputs: Record<string, object> = {
  email: { keyboardType: 'email-address', autoCapitalize: 'none', autoComplete: 'email' },
  phone: { keyboardType: 'phone-pad', autoComplete: 'tel' },
  textarea: { multiline: true },
  password: newPassword,
};

const isShown = ({ field }: CandidateField) =>
  field?.is_for_interpreter === true && field.type !== 'generic_layman_certificate';

const leave = () => {
  forgetOpenForm();
  Router.pop();
};

/** How somebody applies to interpret: the agency's recruitment says what it wants to know. */
export function TranslatorRegistration() {
  const {
    answer: fields,
    failure,
    askAgain,
  } = useLoaded(async () =>
    recordsIn((await TranslatorService.dynamicFields()).candidate_fields).filter(isShown),
  );
  // The scene outlives the registration, and its address field what was typed in it.
  const [sent, setSent] = useState(0);

  return (
    <SceneFrame hideUrgentInfoBox hideChatBar onPressedBack={leave}>
      {failure && <EmptyState text={failure.message} onPress={askAgain} />}
      {fields?.length === 0 && <EmptyState icon="document-outline" text={get('NO_DATA')} />}
      {!!fields?.length && (
        <Application key={sent} fields={fields} onDone={() => setSent(sent + 1)} />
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

const lacks = ({ is_required, field }: CandidateField, answer: Answer) =>
  isEmpty(answer)
    ? is_required
    : // Who mistypes it can't sign in, and hears of nothing.
      field.type === 'email' && !isEmailAddress(answer as string);

type ApplicationProps = { fields: readonly CandidateField[]; onDone: () => void };

function Application({ fields, onDone }: ApplicationProps) {
  const form = usePersistedForm({
    scene: 'translatorRegistration',
    start: noAnswers,
    secrets: fields.filter(({ field }) => field.type === 'password').map(({ field }) => field.key),
  });
  return form && <Questions form={form} fields={fields} onDone={onDone} />;
}

function Questions({ form, fields, onDone }: ApplicationProps & { form: PersistedForm<Answers> }) {
  const { isSending, send } = useFormSubmit();
  const page = useFormStep(form, (answers) =>
    fields.filter((each) => lacks(each, answers[each.field.key])).map(({ field }) => field.key),
  );

  const submit = () => {
    const answers = form.get();
    return send(() => TranslatorService.apply(answers), {
      isThere: async () => {
        const [email, password] = ['email', 'password'].map((type) => {
          const key = fields.find(({ field }) => field.type === type)?.field.key;
          return key && form.get()[key];
        });
        return !!email && !!password && canSignIn(email as string, password as string);
      },
      sent: answers,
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
type PlaceProps = Omit<ComponentProps<typeof AddressField<Answers>>, 'address'> & { answer: Place };

/** An address, with the place that was found for it and for no other. */
function PlaceField({ answer, onChange, ...field }: PlaceProps) {
  const { address = '', city = '' } = answer ?? {};
  const [known] = useState({ address, city });
  const impliedCity = useImpliedCity(known);
  const take = (location: LocationRecord) => {
    const found = impliedCity(location, address);
    onChange(found ? { ...location, city: found } : { address: location.address, city: '' });
  };
  return <AddressField {...field} address={address} onChange={take} />;
}

const shownValue = (chosen: readonly Choice[]) => {
  const [first, ...others] = chosen;
  return others.length ? `${first.name}, ${others.length}+` : first?.name;
};

function AnswerField({ form, is_required, field }: CandidateField & { form: Form<Answers> }) {
  const { key, label, hint, type, choices } = field;
  const answer = useField(form, (answers) => answers[key]);
  const isMissing = useIsMissing(form, key);
  const take = (next: Answer) => form.set({ [key]: next });
  const named = { title: label, hint, isRequired: is_required, isMissing };

  if (type === 'address')
    return (
      <PlaceField {...named} form={form} field={key} answer={answer as Place} onChange={take} />
    );
  const pickerType = Object.hasOwn(pickers, type) && pickers[type];
  if (!pickerType)
    return (
      <TextField
        {...named}
        missingText={type === 'email' && answer ? get('INVALID_EMAIL_ADDRESS') : undefined}
        value={(answer as string) ?? ''}
        // What a phone's keyboard suggests ends in a blank, which nobody sees.
        onChangeText={(text) => take(type === 'email' ? text.trim() : text)}
        {...(Object.hasOwn(inputs, type) && inputs[type])}
      />
    );

  const chosen = answer ? ([answer].flat() as Choice[]) : [];
  return (
    <ChoiceField
      {...named}
      value={shownValue(chosen)}
      onPress={() =>
        Router.open('selectChoices', {
          title: label,
          choices: choices ?? [],
          initialChoices: chosen,
          pickerType,
          onFinish: (next: Choice[]) => take(pickerType === 'single' ? next[0] : next),
        })
      }
    />
  );
}
