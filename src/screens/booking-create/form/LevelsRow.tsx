import { isListedEdition } from '@/core/isListedEdition';
import { get } from '@/i18n';
import { chooseLevels } from '../parts/choose';
import { useField } from '../parts/formRecord';
import { Row } from '../parts/Row';
import { chosenLevels, type OrderFormRecord } from './fields';

export const levelsTitle = () => get(isListedEdition() ? 'INTERPRETERS_AND_GENDER' : 'GENDER');

export const openLevels = (form: OrderFormRecord) =>
  chooseLevels(chosenLevels(form.get()), (selectedTranslatorLevels) =>
    form.set({ selectedTranslatorLevels }),
  );

/** Genders and qualification levels, of which it shows how many are chosen. */
export function LevelsRow({ form }: { form: OrderFormRecord }) {
  const count = useField(form, (fields) => chosenLevels(fields).length);
  return <Row title={levelsTitle()} value={count} onPress={() => openLevels(form)} />;
}
