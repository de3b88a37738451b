import { chooseOne, Row, SwitchRow, useField, type Option } from '@/components';
import { Config, getInfo } from '@/core/config';
import { get, type TextKey } from '@/i18n';
import { useStore } from '@/store/kit/useStore';
import { chooseInterpreters } from '../parts/choose';
import { CountryPreferenceSelector } from '../parts/CountryPreferenceSelector';
import { preferenceNames } from '../parts/levels';
import { PreferencesRow } from '../parts/OrderRows';
import { usePreferences } from './interpreterPreferences';
import { isImmediate, type NewOrderFields, type NewOrderForm } from './newOrder';

type Props = { form: NewOrderForm };

export function Preferences({ form }: Props) {
  const isOpen = useField(form, (fields) => fields.showMoreChoices);
  const summary = useField(form, summaryOf);
  return (
    <>
      <SwitchRow
        title={get('MORE_CHOICES')}
        isOn={isOpen}
        // While the rows are hidden, show a summary: the chosen preferences still apply.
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

const namesOf = (entries: readonly { name: string }[]) =>
  entries.map(({ name }) => name).join(', ');

const summaryOf = (fields: NewOrderFields) => {
  const { preferences, specificTranslators, specificCourse, selectedCountries } = fields;
  return [
    ...(preferences ? preferenceNames(preferences) : []),
    namesOf(isImmediate(fields) ? [] : specificTranslators),
    namesOf(specificCourse),
    namesOf(selectedCountries),
  ]
    .filter(Boolean)
    .join(', ');
};

const levelsTitle = () => (Config.ENV === 'ZEBAPP' ? 'GENDER' : 'INTERPRETERS_AND_GENDER');

export const LevelsRow = ({ form, title = levelsTitle() }: Props & { title?: TextKey }) => (
  <PreferencesRow form={form} title={title} preferences={usePreferences(form)} />
);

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
  const setCourse = (chosen?: Option) => form.set({ specificCourse: chosen ? [chosen] : [] });
  if (!courses.length) return null;
  return (
    <Row
      title={get('SPECIFIC_COURSE')}
      value={course?.name}
      onPress={() => chooseOne(courses, course, setCourse, { canBeNone: true })}
    />
  );
}
