import { get } from '@/i18n';
import { chooseColleague, chooseOne } from '../parts/choose';
import { useField } from '../parts/formRecord';
import type { Option } from '../parts/options';
import { Row } from '../parts/Row';
import { isMissed, type OrderFields, type OrderFormRecord } from './fields';

type Classification = OrderFields['classification'];

const classifications = (): Option<Classification>[] => [
  { id: 'normal', name: get('NORMAL_BOOKING') },
  { id: 'emergency', name: get('EMERGENCY_BOOKING') },
];

/** For whom a booking is, and whether it is for now. */
export function ColleagueRows({ form }: { form: OrderFormRecord }) {
  const classification = useField(form, (fields) => fields.classification);
  const customer = useField(form, (fields) => fields.selectedCustomers);
  const isMissing = useField(form, (fields) => isMissed(fields, 'customer'));
  const choices = classifications();
  const current = choices.find(({ id }) => id === classification)!;
  return (
    <>
      <Row
        title={get('BOOKING_CLASSIFICATION')}
        value={current.name}
        onPress={() =>
          chooseOne(choices, current, (choice) => form.set({ classification: choice!.id }))
        }
      />
      <Row
        title={get('CUSTOMER')}
        value={customer?.name}
        isRequired
        isMissing={isMissing}
        onPress={() =>
          chooseColleague(customer, (selectedCustomers) => form.set({ selectedCustomers }))
        }
      />
    </>
  );
}
