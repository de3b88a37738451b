/*
 * Folds the finer wishes of a booking, from levels and interpreters to a course and countries,
 * behind one switch row. The switch writes showMoreChoices, and folding only hides the rows: what
 * was chosen stays in the form, which is why the closed row carries a summary of it. Each row
 * reads its own fields from the shared form record with useField and writes them back with
 * form.set, so nothing is kept in local state. Rows with nothing to offer leave themselves out.
 */
import { getInfo } from '@/core/appHelpers';
import { get } from '@/i18n';
import { useStore } from '@/store/kit/useStore';
import { chooseInterpreters, chooseOne, chooseSome } from '../parts/choose';
import { CountryPreferenceSelector } from '../parts/CountryPreferenceSelector';
import { useField } from '../parts/formRecord';
import { countriesOf, genderOf, levelsOf, levelTitle } from '../parts/options';
import { Row } from '../parts/Row';
import { SwitchRow } from '../parts/SwitchRow';
import { isImmediate, type OrderFields, type OrderFormRecord } from './fields';
import { LevelsRow } from './LevelsRow';

const namesOf = (entries: readonly { name: string }[]) =>
  entries.map(({ name }) => name).join(', ');

/** What is asked for, said in short where it is folded away, since it holds all the same. */
const summaryOf = (fields: OrderFields) => {
  // Levels are null until the customer chooses. The summary then names none, and the usual ones
  // that orderOf falls back to are not mentioned either.
  const { selectedTranslatorLevels: levels, selectedCourse, selectedCountries } = fields;
  // Either gender is no wish.
  const wished = levels && genderOf(levels) ? levels : levelsOf(levels ?? []);
  // Empty parts are filtered out so that no stray commas remain. With both genders and a court
  // level, genderOf is empty and only the level is named; with one gender and that level, both
  // are. Interpreters are skipped for an immediate booking, as orderOf doesn't send them then.
  return [
    ...wished.map(levelTitle),
    namesOf(isImmediate(fields) ? [] : fields.selectedTranslators),
    namesOf(selectedCourse),
    namesOf(selectedCountries),
  ]
    .filter(Boolean)
    .join(', ');
};

/** Whom the customer would like. */
export function Preferences({ form }: { form: OrderFormRecord }) {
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
          <CountryRows form={form} />
        </>
      )}
    </>
  );
}

function InterpretersRow({ form }: { form: OrderFormRecord }) {
  const people = useField(form, (fields) => fields.selectedTranslators);
  const isNow = useField(form, isImmediate);
  // The hooks stand above this return because React needs them to run in the same order on each
  // render. Interpreters chosen before the booking became immediate stay in the form and show
  // again if it becomes a planned one.
  if (isNow || !getInfo('BOOK_SPECIFIC_TRANSLATOR')) return null;
  return (
    <Row
      title={get('SPECIFIC_INTERPRETER')}
      value={namesOf(people)}
      onPress={() =>
        chooseInterpreters(people, (selectedTranslators) => form.set({ selectedTranslators }))
      }
    />
  );
}

function CourseRow({ form }: { form: OrderFormRecord }) {
  const courses = useStore(({ user }) => user.trainings) as OrderFields['selectedCourse'];
  // The form keeps a list, but this row writes one course at most: choosing none stores an empty
  // list, and course is then undefined.
  const [course] = useField(form, (fields) => fields.selectedCourse);
  if (!courses.length) return null;
  return (
    <Row
      title={get('SPECIFIC_COURSE')}
      value={course?.name}
      onPress={() =>
        chooseOne(
          courses,
          course,
          (chosen) => form.set({ selectedCourse: chosen ? [chosen] : [] }),
          { canBeNone: true },
        )
      }
    />
  );
}

function CountryRows({ form }: { form: OrderFormRecord }) {
  const language = useField(form, (fields) => fields.selectedLanguage);
  const countries = useField(form, (fields) => fields.selectedCountries);
  const strictness = useField(form, (fields) => fields.countries_required);
  const offered = countriesOf(language);
  if (!offered.length) return null;
  // Both the sheet and the removal of a single tag write through here, each handing over the whole
  // new list.
  const set = (selectedCountries: typeof countries) => form.set({ selectedCountries });
  return (
    <CountryPreferenceSelector
      selectedCountries={countries}
      countries_required={strictness}
      handleSelectCountries={() => chooseSome(offered, countries, set)}
      handleTagPress={(country) => set(countries.filter(({ id }) => id !== country.id))}
      selectCountryOptions={(countries_required) => form.set({ countries_required })}
    />
  );
}
