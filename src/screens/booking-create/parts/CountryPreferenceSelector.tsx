import { StyleSheet, View } from 'react-native';
import { RadioButtonItem } from '@/components';
import { get } from '@/i18n';
import type { Option } from './options';
import { Tags } from './Tags';

type Strictness = 0 | 1;

type Props<Country extends Option> = {
  selectedCountries?: Country[];
  /** 1 asks for somebody from there alone. */
  countries_required?: Strictness;
  handleSelectCountries: () => void;
  handleTagPress: (country: Country) => void;
  selectCountryOptions: (strictness: Strictness) => void;
};

const wishes = [
  { value: 0, title: 'COUNTRY_NICE_TO_HAVE' },
  { value: 1, title: 'PREFERE_DIALECT_FOR_COUNTRY' },
] as const;

/** Asks for interpreters from certain countries, and how much that matters. */
export const CountryPreferenceSelector = <Country extends Option>({
  selectedCountries = [],
  countries_required = 0,
  handleSelectCountries,
  handleTagPress,
  selectCountryOptions,
}: Props<Country>) => (
  <>
    <Tags
      label={get('SELECT_COUNTRIES')}
      options={selectedCountries}
      onPress={handleSelectCountries}
      removeTags={(name) => handleTagPress(selectedCountries.find((each) => each.name === name)!)}
    />
    {selectedCountries.length > 0 && (
      <View role="radiogroup" style={styles.wishes}>
        {wishes.map(({ value, title }) => (
          <RadioButtonItem
            key={value}
            id={value}
            item={value}
            title={get(title)}
            isChecked={countries_required === value}
            onClickRadioButton={selectCountryOptions}
          />
        ))}
      </View>
    )}
  </>
);

const styles = StyleSheet.create({ wishes: { paddingHorizontal: 12 } });
