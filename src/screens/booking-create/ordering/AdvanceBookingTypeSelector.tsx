import { StyleSheet, View } from 'react-native';
import {
  chooseOne,
  Icon,
  PressArea,
  Row,
  SwitchRow,
  Text,
  useField,
  useWriteDay,
  type Option,
} from '@/components';
import { askFirst } from '@/core/askFirst';
import { addMinutes } from '@/core/clockTimes';
import { clockOf, momentAt } from '@/core/dates';
import { handleDuration } from '@/core/durationText';
import { languageById } from '@/core/languageById';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { bookings } from '@/store/bookings';
import type { BookingOrder } from '@/store/bookings/forms';
import { BookingRules } from '@/store/bookings/rules';
import { useActions, useStore } from '@/store/kit/useStore';
import { withKind, type Kind, type NewOrderForm } from './newOrder';
import { RecurringBooking } from './RecurringBooking';

type Props = { form: NewOrderForm };

const AdvanceBookingTypes = (): Option<Kind>[] => [
  { id: 'multiple', name: get('MULTIPLE_BOOKING') },
  { id: 'colleague', name: get('BOOK_FOR_COLLEAGUE') },
  { id: 'recurring', name: get('RECURRING_BOOKING') },
];

/** Selects several bookings, a series or an order for a colleague, and shows the fields for it. */
export function AdvanceBookingTypeSelector({ form }: Props) {
  const kind = useField(form, (fields) => fields.kind);
  const collected = useStore((state) => state.bookings.localBookings);
  const { addLocalBooking } = useActions(bookings);
  const kinds = AdvanceBookingTypes();
  const current = kinds.find(({ id }) => id === kind);

  const setKind = (next: Kind) => {
    form.setShowsMissing(false);
    form.set(withKind(next, form.get()));
  };
  const changeKind = (next: Kind) => {
    if (next === kind) return;
    // Only remove orders that were collected in this form: the store can also contain those of
    // another form.
    const hasCollected = kind === 'multiple' && collected.length > 0;
    if (!hasCollected) return setKind(next);
    askFirst(get('REMOVE_COLLECTED_BOOKINGS'), () => {
      addLocalBooking([]);
      setKind(next);
    });
  };

  return (
    <>
      <Row
        title={current?.name ?? get('SELECT_BOOKING_TYPES')}
        isRequired={!current}
        onPress={() => chooseOne(kinds, current, (chosen) => changeKind(chosen!.id))}
      />
      {kind === 'multiple' && <CollectedOrders form={form} />}
      {kind === 'recurring' && <RecurringBooking form={form} />}
    </>
  );
}

/** The orders that are placed together with the one in the form. */
function CollectedOrders({ form }: Props) {
  const isSameTranslator = useField(form, (fields) => fields.isSameTranslator);
  const collected = useStore((state) => state.bookings.localBookings);
  const { addLocalBooking } = useActions(bookings);
  return (
    <>
      <SwitchRow
        title={get('REQUIRE_SAME_INTERPRETER')}
        isOn={isSameTranslator}
        onPress={() => form.set({ isSameTranslator: !isSameTranslator })}
      />
      {collected.map((order, index) => (
        <CollectedOrder
          key={index}
          order={order}
          handleRemoveItem={() => addLocalBooking(collected.filter((other) => other !== order))}
        />
      ))}
    </>
  );
}

function CollectedOrder({
  order,
  handleRemoveItem,
}: {
  order: BookingOrder;
  handleRemoveItem: () => void;
}) {
  const { from_language_id, type, date = '', time = '00:00', duration = 0 } = order;
  const writeDay = useWriteDay();
  const start = clockOf(time);
  const language = languageById(from_language_id).language;
  const when = `${writeDay(momentAt(date, start))}, ${start} – ${addMinutes(duration, start)}`;
  return (
    <View style={styles.card}>
      <View style={styles.facts}>
        <Text tag="h3" style={styles.language}>
          {language}
        </Text>
        <Text style={styles.fact}>{when}</Text>
        <Text style={styles.fact}>
          {`${BookingRules.bookingType(type)}, ${handleDuration(duration)}`}
        </Text>
      </View>
      <PressArea
        removesEntry
        accessibilityLabel={`${get('REMOVE')}, ${language}, ${when}`}
        onPress={handleRemoveItem}
        style={styles.remove}
      >
        <Text style={styles.fact}>{get('REMOVE')}</Text>
        <Icon name="close" size={20} color={theme.colors.red} />
      </PressArea>
    </View>
  );
}

const { colors, fonts, borderColors } = theme;

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingVertical: 10,
    paddingHorizontal: 20,
    backgroundColor: colors.lightPrimary,
    borderBottomWidth: 1,
    borderBottomColor: borderColors.light,
  },
  facts: { flex: 1, gap: 2 },
  language: { color: colors.dusky, fontFamily: fonts.bold },
  fact: { color: colors.darkGray },
  remove: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 4 },
});
