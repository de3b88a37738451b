import { get } from '@/i18n';
import { bookings } from '@/store/bookings';
import { useActions, useStore } from '@/store/kit/useStore';
import { chooseOne } from '../parts/choose';
import { useField } from '../parts/formRecord';
import type { Option } from '../parts/options';
import { Row } from '../parts/Row';
import { SwitchRow } from '../parts/SwitchRow';
import type { Kind, OrderFormRecord } from './fields';
import { ListedBooking } from './ListedBooking';
import { NormalBooking } from './NormalBooking';
import { RecurringBooking } from './RecurringBooking';
import type { Submit } from './useSubmit';

type Props = {
  form: OrderFormRecord;
  submit: Submit;
};

const AdvanceBookingTypes = (): Option<Kind>[] => [
  { id: 'multiple', name: get('MULTIPLE_BOOKING') },
  { id: 'colleague', name: get('BOOK_FOR_COLLEAGUE') },
  { id: 'recurring', name: get('RECURRING_BOOKING') },
];

/** The forms for more than one booking of one's own; first it is chosen which. */
export function AdvanceBookingTypeSelector({ form, submit }: Props) {
  const kind = useField(form, (fields) => fields.kind);
  const isSameTranslator = useField(form, (fields) => fields.isSameTranslator);
  const localBookings = useStore((state) => state.bookings.localBookings);
  const { addLocalBooking } = useActions(bookings);
  const kinds = AdvanceBookingTypes();
  const current = kinds.find(({ id }) => id === kind);

  const chooseKind = () => {
    if (localBookings.length) addLocalBooking([]);
    chooseOne(kinds, current, (chosen) => form.set({ kind: chosen!.id, wasTried: false }));
  };

  return (
    <NormalBooking form={form} submit={submit}>
      <Row
        title={current?.name ?? get('SELECT_BOOKING_TYPES')}
        isRequired={!current}
        onPress={chooseKind}
      />
      {kind === 'multiple' && (
        <>
          <SwitchRow
            title={get('REQUIRE_SAME_INTERPRETER')}
            isOn={isSameTranslator}
            onPress={() => form.set({ isSameTranslator: !isSameTranslator })}
          />
          {localBookings.map((booking, index) => (
            <ListedBooking
              key={index}
              booking={booking}
              handleRemoveItem={() =>
                addLocalBooking(localBookings.filter((_, place) => place !== index))
              }
            />
          ))}
        </>
      )}
      {kind === 'recurring' && <RecurringBooking form={form} />}
    </NormalBooking>
  );
}
