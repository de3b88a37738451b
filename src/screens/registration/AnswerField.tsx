import type { ComponentProps } from 'react';
import {
  ChoiceField,
  TextField,
  useField,
  useImpliedCity,
  useIsMissing,
  type Form,
  type LocationRecord,
} from '@/components';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import type { CandidateField } from '@/store/translators';
import { FormAddressField, newPassword } from './formParts';

type Choice = { id: number | string; name: string };
export type Answer = string | Choice | readonly Choice[] | LocationRecord | undefined;
/** The applicant's answers, by the keys of the questions. */
export type Answers = Record<string, Answer>;

/** The types of questions with a list of choices, and whether one or several can be selected. */
const pickerTypes: Record<string, 'single' | 'multiple'> = {
  dropdown: 'single',
  travel_mode: 'single',
  multiselect: 'multiple',
  languages: 'multiple',
  levels: 'multiple',
  dialects: 'multiple',
};

const inputProps: Record<string, object> = {
  email: { keyboardType: 'email-address', autoCapitalize: 'none', autoComplete: 'email' },
  phone: { keyboardType: 'phone-pad', autoComplete: 'tel' },
  textarea: { multiline: true },
  password: newPassword,
};

type Place = LocationRecord | undefined;
type PlaceProps = Omit<ComponentProps<typeof FormAddressField<Answers>>, 'address'> & {
  answer: Place;
};

/** An address field. Removes the city of the previous address when the user changes the address. */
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

export function AnswerField({
  form,
  is_required,
  field,
}: CandidateField & { form: Form<Answers> }) {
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
