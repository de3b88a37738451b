/*
 * Lets the user choose countries for the form's language, and how strictly that choice counts. The
 * countries on offer follow from the language, so a change of language redraws the rows. Each
 * handler asks `form.refuses` first, and a true answer skips the change through `||`.
 */
import { chooseSome } from '../parts/choose';
import { CountryPreferenceSelector } from '../parts/CountryPreferenceSelector';
import { useField } from '../parts/formRecord';
import { countriesOf } from '../parts/options';
import { useLanguage } from '../parts/useLanguage';
import type { EditForm } from './fields';

/** From where the interpreter should come, for a language that several countries speak. */
export function CountryRows({ form }: { form: EditForm }) {
  const id = useField(form, (fields) => fields.languageId);
  const selected = useField(form, (fields) => fields.selectedCountries);
  const strictness = useField(form, (fields) => fields.countries_required);
  const language = useLanguage(id);
  const offered = countriesOf(language);
  // Returns only after the hooks above, which React needs in the same order at every render.
  if (!offered.length) return null;
  const set = (selectedCountries: typeof selected) => form.set({ selectedCountries });
  return (
    <CountryPreferenceSelector
      selectedCountries={selected}
      countries_required={strictness}
      handleSelectCountries={() =>
        form.refuses('SELECT_COUNTRIES') || chooseSome(offered, selected, set)
      }
      handleTagPress={(country) =>
        form.refuses('SELECT_COUNTRIES') || set(selected.filter((each) => each.id !== country.id))
      }
      selectCountryOptions={(countries_required) =>
        form.refuses('REASON_FOR_SELECTING_COUNTRIES') || form.set({ countries_required })
      }
    />
  );
}
