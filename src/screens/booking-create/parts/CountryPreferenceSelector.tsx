import { StyleSheet, View } from 'react-native';
import { chooseSome, RadioButtonItem, Tags, useField, type Option } from '@/components';
import { Countries } from '@/core/constants/countries';
import { get } from '@/i18n';
import type { Language } from '@/store/languages/service';
import type { OrderForm } from './order';
import { useLanguage } from './OrderRows';

const countriesOf = (language: Language | undefined): Option<string>[] =>
  ((language?.countries ?? []) as string[])
    .filter((code) => Object.hasOwn(Countries, code))
    .map((code) => ({ id: code, name: Countries[code] }));

const requirements = [
  { value: 0, title: 'COUNTRY_NICE_TO_HAVE' },
  { value: 1, title: 'PREFERE_DIALECT_FOR_COUNTRY' },
] as const;

export function CountryPreferenceSelector({ form }: { form: OrderForm }) {
  const language = useLanguage(useField(form, (fields) => fields.languageId));
  const selected = useField(form, (fields) => fields.selectedCountries);
  const isRequired = useField(form, (fields) => fields.countries_required);
  const countries = countriesOf(language);
  if (!countries.length) return null;

  const setSelected = (selectedCountries: Option<string>[]) => form.set({ selectedCountries });
  const choose = () => {
    if (!form.warnIfLocked('SELECT_COUNTRIES')) chooseSome(countries, selected, setSelected);
  };
  const remove = (name: string) => {
    if (!form.warnIfLocked('SELECT_COUNTRIES'))
      setSelected(selected.filter((country) => country.name !== name));
  };
  return (
    <>
      <Tags
        label={get('SELECT_COUNTRIES')}
        options={selected}
        onPress={choose}
        removeTags={remove}
      />
      {selected.length > 0 && (
        <View role="radiogroup" style={styles.requirements}>
          {requirements.map(({ value, title }) => (
            <RadioButtonItem
              key={value}
              id={value}
              item={value}
              title={get(title)}
              isChecked={isRequired === value}
              onClickRadioButton={(countries_required) => {
                if (!form.warnIfLocked('REASON_FOR_SELECTING_COUNTRIES'))
                  form.set({ countries_required });
              }}
            />
          ))}
        </View>
      )}
    </>
  );
}

const styles = StyleSheet.create({ requirements: { paddingHorizontal: 12 } });
