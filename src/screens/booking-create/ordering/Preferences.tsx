import {
  chooseOne,
  FieldAnchor,
  Row,
  SwitchRow,
  useField,
  useIsMissing,
  type Option,
} from '@/components';
import { Config, getInfo } from '@/core/config';
import { get, type TextKey } from '@/i18n';
import { useStore } from '@/store/kit/useStore';
import { chooseColleague, chooseInterpreters } from '../parts/choose';
import { genders, knownLevels, levelTitle, requiredGender } from '../parts/levels';
import { CountryPreferenceSelector } from '../parts/CountryPreferenceSelector';
import { PreferencesRow } from '../parts/OrderRows';
import {
  withClassification,
  isImmediate,
  preferencesOf,
  type NewOrderFields,
  type NewOrderForm,
} from './newOrder';

type Props = { form: NewOrderForm };

/** The selected gender and levels, or the defaults from the profile, which may load late. */
export const usePreferences = (form: NewOrderForm) => {
  useField(form, (fields) => fields.preferences);
  useStore(({ user, translators }) => [user.userDetails, translators.translatorLevels]);
  return preferencesOf(form.get());
};

/** The row for gender and qualification levels. */
export const LevelsRow = ({ form, title = levelsTitle() }: Props & { title?: TextKey }) => (
  <PreferencesRow form={form} title={title} preferences={usePreferences(form)} />
);

const levelsTitle = () => (Config.ENV === 'ZEBAPP' ? 'GENDER' : 'INTERPRETERS_AND_GENDER');

const namesOf = (entries: readonly { name: string }[]) =>
  entries.map(({ name }) => name).join(', ');

/**
 * A summary of the preferences. It is shown while their fields are hidden, because they still
 * apply.
 */
const summaryOf = (fields: NewOrderFields) => {
  const { preferences, specificTranslators, specificCourse, selectedCountries } = fields;
  const levels = preferences
    ? [
        // If both genders are selected, either is fine: don't list them.
        ...genders().filter(({ code }) => code === requiredGender(preferences.genders)),
        ...knownLevels(preferences.levelIds),
      ]
    : [];
  return [
    ...levels.map(levelTitle),
    namesOf(isImmediate(fields) ? [] : specificTranslators),
    namesOf(specificCourse),
    namesOf(selectedCountries),
  ]
    .filter(Boolean)
    .join(', ');
};

/** Optional requests about the interpreter. */
export function Preferences({ form }: Props) {
  const isOpen = useField(form, (fields) => fields.showMoreChoices);
  const summary = useField(form, summaryOf);
  return (
    <>
      <SwitchRow
        title={get('MORE_CHOICES')}
        isOn={isOpen}
        note={isOpen ? undefined : summary}
        onPress={() => form.set({ showMoreChoices: !isOpen })}
      />
      {isOpen && (
        <>
          <LevelsRow form={form} />
          <InterpretersRow form={form} />
          <CourseRow form={form} />
          <CountryPreferenceSelector form={form} />
        </>
      )}
    </>
  );
}

function InterpretersRow({ form }: Props) {
  const people = useField(form, (fields) => fields.specificTranslators);
  const isNow = useField(form, isImmediate);
  if (isNow || !getInfo('BOOK_SPECIFIC_TRANSLATOR')) return null;
  return (
    <Row
      title={get('SPECIFIC_INTERPRETER')}
      value={namesOf(people)}
      onPress={() =>
        chooseInterpreters(people, (chosen) => form.set({ specificTranslators: chosen }))
      }
    />
  );
}

function CourseRow({ form }: Props) {
  const courses = useStore(({ user }) => user.trainings) as Option[];
  const [course] = useField(form, (fields) => fields.specificCourse);
  if (!courses.length) return null;
  return (
    <Row
      title={get('SPECIFIC_COURSE')}
      value={course?.name}
      onPress={() =>
        chooseOne(
          courses,
          course,
          (chosen) => form.set({ specificCourse: chosen ? [chosen] : [] }),
          { canBeNone: true },
        )
      }
    />
  );
}

type Classification = NewOrderFields['classification'];

const classifications = (): Option<Classification>[] => [
  { id: 'normal', name: get('NORMAL_BOOKING') },
  { id: 'emergency', name: get('EMERGENCY_BOOKING') },
];

/** The colleague who needs the interpreter, and whether the booking is immediate. */
export function ColleagueRows({ form }: Props) {
  const classification = useField(form, (fields) => fields.classification);
  const customer = useField(form, (fields) => fields.selectedCustomers);
  const isMissing = useIsMissing(form, 'selectedCustomers');
  const choices = classifications();
  const current = choices.find(({ id }) => id === classification)!;
  return (
    <>
      <Row
        title={get('BOOKING_CLASSIFICATION')}
        value={current.name}
        onPress={() =>
          chooseOne(choices, current, (choice) =>
            form.set(withClassification(choice!.id, form.get())),
          )
        }
      />
      <FieldAnchor form={form} fields={['selectedCustomers']}>
        <Row
          title={get('CUSTOMER')}
          value={customer?.name}
          isRequired
          isMissing={isMissing}
          onPress={() =>
            chooseColleague(customer, (selectedCustomers) => form.set({ selectedCustomers }))
          }
        />
      </FieldAnchor>
    </>
  );
}
