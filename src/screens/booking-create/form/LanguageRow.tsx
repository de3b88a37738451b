import { get } from '@/i18n';
import { chooseLanguage } from '../parts/choose';
import { useField } from '../parts/formRecord';
import { Row } from '../parts/Row';
import { isMissed, type OrderFormRecord } from './fields';

export function LanguageRow({ form }: { form: OrderFormRecord }) {
  const language = useField(form, (fields) => fields.selectedLanguage);
  const isMissing = useField(form, (fields) => isMissed(fields, 'language'));
  return (
    <Row
      title={get('LANGUAGE')}
      value={language?.language}
      isRequired
      isMissing={isMissing}
      onPress={() =>
        chooseLanguage(language, (chosen) =>
          // Countries belong to a language.
          form.set({ selectedLanguage: chosen, selectedCountries: [] }),
        )
      }
    />
  );
}
