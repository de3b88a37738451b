import { useEffect, useRef, type ReactNode } from 'react';
import { StyleSheet, View, type ScrollViewInstance } from 'react-native';
import {
  Button,
  chooseOne,
  centeredContent,
  FormBody,
  Icon,
  PressArea,
  Row,
  scrollToFirstMissing,
  StrongButton,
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
import { DurationRow, LanguageRow } from '../parts/OrderRows';
import { TypeRows } from '../parts/TypeRows';
import { isImmediate, withKind, type Kind, type NewOrderForm } from './newOrder';
import { ColleagueRows, Preferences } from './Preferences';
import { ExcludedDates, RecurringBooking } from './SeriesRows';
import { SlotRows, TimeRows } from './TimeRows';
import type { Submit } from './useOrder';

type Props = {
  form: NewOrderForm;
  submit: Submit;
  tabs?: ReactNode;
  /** Rows above the fields: the choice of the kind of an advanced order. */
  children?: ReactNode;
};

/** The fields and buttons for the selected kind of order. */
export function NormalBooking({ form, submit, tabs, children }: Props) {
  const kind = useField(form, (fields) => fields.kind);
  const isNow = useField(form, isImmediate);
  const page = useRef<ScrollViewInstance>(null);
  // Scroll to the top when a new form opens: the collected orders are listed there.
  useEffect(() => page.current?.scrollTo({ y: 0, animated: false }), [form]);
  return (
    <FormBody
      ref={page}
      tabs={tabs}
      style={styles.page}
      buttons={
        kind && (
          <Buttons
            form={form}
            submit={submit}
            showMissing={(options) => {
              submit(options);
              scrollToFirstMissing(form, page.current);
            }}
          />
        )
      }
    >
      {children}
      {kind && (
        <>
          {kind === 'colleague' && <ColleagueRows form={form} />}
          <LanguageRow form={form} />
          {isNow ? (
            <DurationRow form={form} title="HOW_LONG" />
          ) : (
            <>
              <TypeRows form={form} />
              <TimeRows form={form} />
              <SlotRows form={form} />
            </>
          )}
          <Preferences form={form} />
          {kind === 'recurring' && (
            <ExcludedDates form={form} onCalendar={(y) => page.current?.scrollTo({ y })} />
          )}
        </>
      )}
    </FormBody>
  );
}

type ButtonsProps = Pick<Props, 'form' | 'submit'> & { showMissing: Submit };

function Buttons({ form, submit, showMissing }: ButtonsProps) {
  const isComplete = useField(form, (fields) => form.missingIn(fields).length === 0);
  const isMultiple = useField(form, (fields) => fields.kind === 'multiple');
  const hasOthers = useStore((state) => state.bookings.localBookings.length > 0);
  const isReady = isComplete || (isMultiple && hasOthers);
  return (
    <>
      {isMultiple && (
        <Button
          round
          noMargin
          title={get('ADD_ANOTHER_BOOKING')}
          size="large"
          outline
          isReady={isReady}
          onPress={() => (isComplete ? submit : showMissing)({ isAdd: true })}
        />
      )}
      <StrongButton
        noMargin
        title={get('CREATE_NEW_BOOKING')}
        isReady={isReady}
        onPress={() => (isReady ? submit : showMissing)()}
      />
    </>
  );
}

const AdvanceBookingTypes = (): Option<Kind>[] => [
  { id: 'multiple', name: get('MULTIPLE_BOOKING') },
  { id: 'colleague', name: get('BOOK_FOR_COLLEAGUE') },
  { id: 'recurring', name: get('RECURRING_BOOKING') },
];

/** Selects the kind of an advanced order, and shows the fields that only this kind has. */
export function AdvanceBookingTypeSelector({ form }: Pick<Props, 'form'>) {
  const kind = useField(form, (fields) => fields.kind);
  const isSameTranslator = useField(form, (fields) => fields.isSameTranslator);
  const localBookings = useStore((state) => state.bookings.localBookings);
  const { addLocalBooking } = useActions(bookings);
  const kinds = AdvanceBookingTypes();
  const current = kinds.find(({ id }) => id === kind);

  const setKind = (next: Kind) => {
    form.setTried(false);
    form.set(withKind(next, form.get()));
  };
  const chooseKind = () =>
    chooseOne(kinds, current, (chosen) => {
      const next = chosen!.id;
      if (next === kind) return;
      // Only ask whether to remove the collected orders if they are from this form: the store may
      // still contain those of another one.
      if (kind !== 'multiple' || !localBookings.length) return setKind(next);
      askFirst(get('REMOVE_COLLECTED_BOOKINGS'), () => {
        addLocalBooking([]);
        setKind(next);
      });
    });

  return (
    <>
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
                addLocalBooking(localBookings.filter((each) => each !== booking))
              }
            />
          ))}
        </>
      )}
      {kind === 'recurring' && <RecurringBooking form={form} />}
    </>
  );
}

type ListedProps = { booking: BookingOrder; handleRemoveItem: () => void };

/** A collected order. It can be removed, but not edited. */
function ListedBooking({ booking, handleRemoveItem }: ListedProps) {
  const { from_language_id, type, date = '', time = '00:00', duration = 0 } = booking;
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
  page: { ...centeredContent, paddingBottom: 16 },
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
