import { chooseOne, FieldAnchor, Row, useField, useIsMissing, type Option } from '@/components';
import { get } from '@/i18n';
import { chooseColleague } from '../parts/choose';
import { withClassification, type NewOrderFields, type NewOrderForm } from './newOrder';

const classifications = (): Option<NewOrderFields['classification']>[] => [
  { id: 'normal', name: get('NORMAL_BOOKING') },
  { id: 'emergency', name: get('EMERGENCY_BOOKING') },
];

export function ColleagueRows({ form }: { form: NewOrderForm }) {
  const classification = useField(form, (fields) => fields.classification);
  const colleague = useField(form, (fields) => fields.selectedCustomers);
  const isMissing = useIsMissing(form, 'selectedCustomers');
  const options = classifications();
  const current = options.find(({ id }) => id === classification)!;
  return (
    <>
      <Row
        title={get('BOOKING_CLASSIFICATION')}
        value={current.name}
        onPress={() =>
          chooseOne(options, current, (chosen) =>
            form.set(withClassification(chosen!.id, form.get())),
          )
        }
      />
      <FieldAnchor form={form} fields={['selectedCustomers']}>
        <Row
          title={get('CUSTOMER')}
          value={colleague?.name}
          isRequired
          isMissing={isMissing}
          onPress={() =>
            chooseColleague(colleague, (selectedCustomers) => form.set({ selectedCustomers }))
          }
        />
      </FieldAnchor>
    </>
  );
}
