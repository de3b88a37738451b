import { get } from '@/i18n';
import { chooseDuration } from '../parts/choose';
import { useField } from '../parts/formRecord';
import { Row } from '../parts/Row';
import { isMissed, type OrderFormRecord } from './fields';

/** How long an immediate booking takes. */
export function DurationRow({ form }: { form: OrderFormRecord }) {
  const duration = useField(form, (fields) => fields.selectedDuration);
  const isMissing = useField(form, (fields) => isMissed(fields, 'duration'));
  return (
    <Row
      title={get('HOW_LONG')}
      value={duration?.label}
      isRequired
      isMissing={isMissing}
      onPress={() => chooseDuration((selectedDuration) => form.set({ selectedDuration }))}
    />
  );
}
