/*
 * Lets the user choose which details of a booking to copy, in three nested steps: load the full
 * booking, load the interpreters it requests, then show the check boxes. Each step renders the
 * next once its data is there, so the innermost component can rely on complete input and holds
 * just the selection. The rows come from detailsOf, and prefillsOf turns the selected ones into
 * the initial values for the scene that the router opens. Interpreter levels and languages come
 * from the store and may arrive while the rows are already visible.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  centeredContent,
  CheckMark,
  FormBody,
  FormButtons,
  LoadFailure,
  PressArea,
  SceneFrame,
  Spinner,
  Text,
} from '@/components';
import { logAction } from '@/core/logAction';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { useFullBooking } from '@/screens/bookings/useFullBooking';
import type { Booking } from '@/store/bookings/records';
import { useLoaded } from '@/store/kit/useLoaded';
import { useActions, useStore } from '@/store/kit/useStore';
import { translators, TranslatorService, type Person } from '@/store/translators';
import { detailsOf, prefillsOf } from './bookingDetails';

type Props = { booking: Booking };

/** Starts a new order with the selected details of an earlier booking. */
export function BookingClone({ booking: listed }: Props) {
  // The id in the title comes from the listed booking, so it shows while the full one is still
  // loading.
  const { booking, failure, reload } = useFullBooking(listed);
  const { getTranslatorLevels } = useActions(translators);
  // The void operator discards the action's result, because React accepts only a cleanup function
  // or undefined from an effect.
  useEffect(() => void getTranslatorLevels(), [getTranslatorLevels]);
  return (
    <SceneFrame title={`Booking #: ${listed.id}`} isTitleTranslationCode={false}>
      {booking && <LoadedBooking booking={booking} />}
      <LoadFailure reason={failure} onRetry={reload} />
      <Spinner visible={!booking && failure === undefined} />
    </SceneFrame>
  );
}

/**
 * One shared array, so the interpreters keep the same identity between renders when none are
 * requested.
 */
const noInterpreters: Person[] = [];

/** Loads the interpreters whom the booking requests by name, then shows the details. */
function LoadedBooking({ booking }: Props) {
  // Null ids vanish in the flatMap: 201 and null give "201". The string is also the loading key,
  // and equal ids stay equal across renders.
  const ids = (booking.specific_translators ?? [])
    .flatMap(({ translator_id }) => translator_id ?? [])
    .join();
  const { data, failure, reload } = useLoaded(
    async () => (ids ? TranslatorService.getTranslatorsByIds(ids) : noInterpreters),
    ids,
  );
  // A booking without requested interpreters needs no loading, so its details show at once.
  const interpreters = ids ? data : noInterpreters;
  // An empty list is truthy and passes; only undefined means that nothing has loaded. The details
  // must wait, or the user could clone before the interpreters are known and lose them.
  if (interpreters) return <Details booking={booking} interpreters={interpreters} />;
  if (failure) return <LoadFailure reason={failure.message} onRetry={reload} />;
  return <Spinner visible />;
}

function Details({ booking, interpreters }: Props & { interpreters: Person[] }) {
  const levels = useStore((state) => state.translators.translatorLevels);
  // Re-render when the languages have loaded, to show the language's name.
  useStore((state) => state.languages.allLanguages);
  const details = detailsOf(booking, levels, interpreters);
  // Holds the keys that the user excluded rather than the chosen ones, so a detail counts as
  // selected unless it was switched off.
  const [deselected, setDeselected] = useState<string[]>([]);
  const isSelected = (key: string) => !deselected.includes(key);
  // Derived instead of stored, so it can't disagree with the rows.
  const areAllSelected = deselected.length === 0;
  const toggle = (key: string) =>
    setDeselected(
      isSelected(key) ? [...deselected, key] : deselected.filter((other) => other !== key),
    );

  const clone = () => {
    logAction('Clone Booking', booking);
    // Keeps the whole detail, as prefillsOf needs the raw value and not the text in the row.
    const selected = details.filter(({ key }) => isSelected(key));
    Router.open('createBookingFromClone', {
      emergency: false,
      copyOf: booking.id,
      prefills: prefillsOf(selected, booking),
    });
  };

  // "Select all" works as a switch: with nothing deselected it excludes the keys of all current
  // rows, otherwise it empties the list. After one row is switched off, the first press therefore
  // selects everything again.
  return (
    <FormBody style={styles.page} buttons={<FormButtons title="CLONE" onPress={clone} />}>
      <Text tag="h3" style={styles.question}>
        {get('BOOKING_CLONE_QUESTIONS')}
      </Text>
      <DetailRow
        label={get('SELECT_ALL')}
        isSelected={areAllSelected}
        onPress={() => setDeselected(areAllSelected ? details.map(({ key }) => key) : [])}
      />
      {details.map(({ key, label, text }) => (
        <DetailRow
          key={key}
          label={`${get(label)}:`}
          value={text}
          isSelected={isSelected(key)}
          onPress={() => toggle(key)}
        />
      ))}
    </FormBody>
  );
}

/**
 * Only the "select all" row omits the value; a detail without content passes an empty string.
 */
type RowProps = { label: string; value?: string; isSelected: boolean; onPress: () => void };

/**
 * The name read aloud joins label and value, and leaves out an empty value. The bold style comes
 * after the label's own, so it overrides the colour.
 */
const DetailRow = ({ label, value, isSelected, onPress }: RowProps) => (
  <PressArea
    role="checkbox"
    aria-checked={isSelected}
    accessibilityLabel={[label, value].filter(Boolean).join(' ')}
    onPress={onPress}
    style={styles.row}
  >
    <CheckMark isChecked={isSelected} />
    <View style={styles.texts}>
      <Text style={[styles.label, value === undefined && styles.selectAll]}>{label}</Text>
      {value !== undefined && <Text style={styles.value}>{value}</Text>}
    </View>
  </PressArea>
);

const { colors, fonts, borderColors } = theme;

/**
 * The width of 130 is a starting point from which label and value grow equally, so values line up
 * in a column as long as both fit on one line.
 */
const styles = StyleSheet.create({
  page: { ...centeredContent, paddingBottom: 16 },
  question: {
    paddingHorizontal: 20,
    paddingVertical: 16,
    color: colors.dusky,
    fontFamily: fonts.medium,
  },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 48,
    gap: 12,
    paddingHorizontal: 20,
    paddingVertical: 8,
    borderBottomWidth: 1,
    borderBottomColor: borderColors.light,
  },
  // With large text, the value wraps below its label.
  texts: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 12 },
  label: { flexGrow: 1, flexBasis: 130, color: colors.darkGray },
  selectAll: { color: colors.dusky, fontFamily: fonts.bold },
  value: { flexGrow: 1, flexBasis: 130, color: colors.dusky, fontFamily: fonts.bold },
});
