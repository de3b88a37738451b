/*
 * Shows the details of an existing booking as a list of check boxes and opens a new order that is
 * prefilled with the checked ones. The outer component loads the full booking; the inner one loads
 * the requested interpreters and keeps the user's choices. In each render, detailsOf turns the
 * booking into rows that hold both a raw value and a text to show. When the user confirms,
 * prefillsOf converts the raw values of the selected rows into the initial values that travel to
 * the new scene through the router.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  CheckMark,
  FormBody,
  FormButtons,
  LoadFailure,
  PressArea,
  SceneFrame,
  Spinner,
  Text,
  centeredContent,
} from '@/components';
import { addMinutes } from '@/core/clockTimes';
import { dayjs, clockOf, dayOf } from '@/core/dates';
import { languageById } from '@/core/languageById';
import { logAction } from '@/core/logAction';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get, type TextKey } from '@/i18n';
import { useFullBooking } from '@/screens/bookings/useFullBooking';
import type { Booking } from '@/store/bookings/records';
import { BookingRules } from '@/store/bookings/rules';
import { useLoaded } from '@/store/kit/useLoaded';
import { useActions, useStore } from '@/store/kit/useStore';
import {
  TranslatorService,
  translators,
  type Person,
  type TranslatorLevel,
} from '@/store/translators';
import { needsAddress } from './parts/bookingTypes';
import { levelTitle } from './parts/levels';

type Props = { booking: Booking };

/** Starts a new order with the selected details of an earlier booking. */
export function BookingClone({ booking: listed }: Props) {
  // The booking passed in may hold little more than an id and type, so the details are read from
  // the loaded one.
  const { booking, failure, reload } = useFullBooking(listed);
  const { getTranslatorLevels } = useActions(translators);
  // Nothing waits for the levels: the details appear without them, and detailsOf copies bare ids
  // until the list arrives.
  useEffect(() => {
    getTranslatorLevels();
  }, [getTranslatorLevels]);
  return (
    <SceneFrame title={`Booking #: ${listed.id}`} isTitleTranslationCode={false}>
      {booking && <Details booking={booking} />}
      <LoadFailure reason={failure} onRetry={reload} />
      <Spinner visible={!booking && failure === undefined} />
    </SceneFrame>
  );
}

function Details({ booking }: Props) {
  const levels = useStore((state) => state.translators.translatorLevels);
  // Re-render when the languages have loaded, to show the language's name.
  useStore((state) => state.languages.allLanguages);
  // Stays undefined while the interpreters load, which differs from an empty list: that one means
  // that none are requested.
  const { interpreters, failure, reload } = useInterpreters(booking);
  // The fallback only keeps detailsOf working while loading; these rows aren't shown until the
  // real interpreters are there.
  const details = detailsOf(booking, levels, interpreters ?? noInterpreters);
  /**
   * The details that the user has deselected. All others are copied, including those that load
   * late.
   */
  const [deselected, setDeselected] = useState<string[]>([]);
  const isSelected = (key: string) => !deselected.includes(key);
  // Selecting the last deselected row by hand also checks the "select all" box, because its state
  // is derived from the same list.
  const hasAll = deselected.length === 0;
  const toggle = (key: string) =>
    setDeselected(
      isSelected(key) ? [...deselected, key] : deselected.filter((each) => each !== key),
    );

  const clone = () => {
    logAction('Clone Booking', booking);
    // Filters at the time of the press, so values that loaded after the user's last choice are
    // included.
    const selected = details.filter(({ key }) => isSelected(key));
    // The booking is passed along with the selected details because the times need its date, and a
    // long duration is no row of its own.
    Router.open('createBookingFromClone', {
      emergency: false,
      copyOf: booking.id,
      prefills: prefillsOf(selected, booking),
    });
  };

  // Wait for the requested interpreters: the new order must include them.
  if (!interpreters)
    return failure ? (
      <LoadFailure reason={failure.message} onRetry={reload} />
    ) : (
      <Spinner visible />
    );
  return (
    <>
      <FormBody style={styles.page} buttons={<FormButtons title="CLONE" onPress={clone} />}>
        <Text tag="h3" style={styles.question}>
          {get('BOOKING_CLONE_QUESTIONS')}
        </Text>
        <Line
          label={get('SELECT_ALL')}
          isSelected={hasAll}
          onPress={() => setDeselected(hasAll ? details.map(({ key }) => key) : [])}
        />
        {details.map(({ key, label, shown }) => (
          <Line
            key={key}
            label={`${get(label)}:`}
            value={shown}
            isSelected={isSelected(key)}
            onPress={() => toggle(key)}
          />
        ))}
      </FormBody>
    </>
  );
}

/** The interpreters whom the booking requests by name. */
function useInterpreters({ specific_translators }: Booking) {
  // Entries without an id are dropped, so ids 201, null and 305 give "201,305". No requested
  // interpreters give an empty string, which is falsy in the checks below.
  const ids = (specific_translators ?? [])
    .flatMap(({ translator_id }) => translator_id ?? [])
    .join();
  // The joined ids serve as both the request's argument and the loading key. A string compares by
  // value, whereas an array built in each render would look new each time.
  const { data, ...loading } = useLoaded(
    async () => (ids ? TranslatorService.getTranslatorsByIds(ids) : noInterpreters),
    ids,
  );
  // Without ids the result is there from the first render, so no spinner shows for a booking that
  // requests nobody.
  return { interpreters: ids ? data : noInterpreters, ...loading };
}

const noInterpreters: Person[] = [];

/**
 * A missing value marks the "select all" row, which has no value column. A detail without content
 * passes an empty string instead and keeps its column.
 */
type LineProps = { label: string; value?: string; isSelected: boolean; onPress: () => void };

/**
 * The check mark and both texts form one check box for screen readers. Filtering out an empty
 * value keeps a trailing space out of its name.
 */
const Line = ({ label, value, isSelected, onPress }: LineProps) => (
  <PressArea
    role="checkbox"
    aria-checked={isSelected}
    accessibilityLabel={[label, value].filter(Boolean).join(' ')}
    onPress={onPress}
    style={styles.line}
  >
    <CheckMark isChecked={isSelected} />
    <View style={styles.words}>
      <Text style={[styles.label, value === undefined && styles.all]}>{label}</Text>
      {value !== undefined && <Text style={styles.value}>{value}</Text>}
    </View>
  </PressArea>
);

/** A detail that the new order can copy. */
type Detail = { key: string; label: TextKey; value: unknown; shown: string };

/**
 * Missing and empty names are skipped, so "A", null and "B" give "A, B" without a stray comma. A
 * missing list gives an empty text.
 */
const namesOf = (entries: readonly { name?: string | null }[] | null | undefined) =>
  (entries ?? []).flatMap(({ name }) => name || []).join(', ');

/**
 * The codes are stored in another case than the translation keys, so "male" is looked up as
 * "MALE".
 */
const texts = (codes: string[]) => codes.map((code) => get(code.toUpperCase())).join(', ');

/**
 * Only the shown text replaces null by an empty string; the copied value stays as the booking has
 * it.
 */
const textDetail = (key: string, label: TextKey, value: string | null | undefined): Detail => ({
  key,
  label,
  value,
  shown: value ?? '',
});

/**
 * The order of the result is the order on screen. A key identifies the row, its selection and the
 * property of the new order's initial values, so it must be unique and match what the new order
 * reads.
 */
const detailsOf = (
  booking: Booking,
  levels: readonly TranslatorLevel[],
  interpreters: Person[],
): Detail[] => {
  const { from_language_id, due_date, due_time, duration, type, gender, messages } = booking;
  const language = languageById(from_language_id);
  // A start at 20:00:00 with 120 minutes gives 22:00:00. The seconds are appended to match the
  // format of due_time. Without a start there is no end either.
  const endTime = due_time && `${addMinutes(duration ?? 0, clockOf(due_time))}:00`;
  const levelIds = (booking.translator_levels ?? []).map((each) => each.translator_level_id);
  // Follows the order of the levels list, and drops booked ids that a loaded list doesn't contain.
  const known = levels.filter(({ id }) => levelIds.includes(id));
  const files = messages?.files ?? [];
  // Decides whether address, city and instructions become rows. Without a row, a value isn't
  // copied, even if the booking has one.
  const isMeeting = needsAddress(type);
  const notifications = booking.notification_types ?? [];
  // The booking's own language id is set after the spread, so it wins over the id of the language
  // that was looked up. No gender is copied as an empty string but shown as both genders, since
  // either will do.
  return [
    {
      key: 'language',
      label: 'LANGUAGE',
      value: { ...language, id: from_language_id, name: language.language },
      shown: language.language,
    },
    textDetail('dueDate', 'DATE', due_date),
    textDetail('startTime', 'START_TIME', due_time),
    textDetail('endTime', 'END_TIME', endTime),
    { key: 'type', label: 'TYPE_OF_MISSION', value: type, shown: BookingRules.bookingType(type) },
    {
      key: 'gender',
      label: 'GENDER',
      value: gender ?? '',
      shown: gender
        ? texts(gender.split(','))
        : [get('FEMALE_INTERPRETER'), get('MALE_INTERPRETER')].join(', '),
    },
    {
      key: 'translatorLevels',
      label: 'INTERPRETER_LEVELS',
      // Without the list of levels, their names are unknown: copy the ids.
      value: levels.length ? known : levelIds.map((id) => ({ id })),
      shown: known.map(levelTitle).join(', '),
    },
    {
      key: 'specificTranslators',
      label: 'SPECIFIC_INTERPRETERS',
      value: interpreters,
      shown: namesOf(interpreters),
    },
    {
      key: 'specificCourse',
      label: 'SPECIFIC_COURSE',
      value: booking.translator_trainings ?? [],
      shown: namesOf(booking.translator_trainings),
    },
    textDetail('bookerName', 'BOOKER_NAME', booking.booker_name),
    textDetail('staffName', 'STAFF_NAME', booking.staff_name),
    textDetail('reference', 'REFERENCE', booking.reference),
    ...(isMeeting
      ? [
          textDetail('address', 'ADDRESS', booking.address),
          textDetail('city', 'CITY', booking.city),
        ]
      : []),
    { key: 'files', label: 'FILES', value: files, shown: namesOf(files) },
    ...(isMeeting ? [textDetail('instructions', 'INSTRUCTIONS', booking.instructions)] : []),
    {
      key: 'confirmation',
      label: 'CONFIRMATION',
      value: notifications,
      shown: notifications.map(({ recipient }) => recipient).join(', '),
    },
  ];
};

/**
 * In minutes. The new order calculates its duration from start and end, but a longer one than this
 * has to be copied.
 */
const HALF_DAY = 12 * 60;

/** The initial values of the new order, which can't begin in the past. */
const prefillsOf = (details: readonly Detail[], { due_date, duration }: Booking) => {
  // Deselected details have no key here at all, so the new order can tell them from copied empty
  // values and use its defaults.
  const prefills: Record<string, any> = Object.fromEntries(
    details.map(({ key, value }) => [key, value]),
  );
  const { dueDate, startTime, endTime } = prefills;
  // Later spreads override the raw values, and a falsy value adds nothing. A date counts from
  // midnight, so today isn't after now and is replaced by the same day. The times keep the
  // booking's own date. A 26-hour booking has 1560 minutes, above 720, so its duration is added;
  // exactly 12 hours is still left to start and end. If either time is deselected, the duration is
  // left out, or it would fix a time that the user chose not to copy.
  return {
    ...prefills,
    ...(dueDate && { dueDate: dayjs(dueDate).isAfter(dayjs()) ? dueDate : dayOf() }),
    ...(startTime && { startTime: `${due_date} ${startTime}` }),
    ...(endTime && { endTime: `${due_date} ${endTime}` }),
    ...(startTime && endTime && (duration ?? 0) > HALF_DAY && { duration }),
  };
};

const { colors, fonts, borderColors } = theme;

/**
 * Label and value each start at a width of 130 and grow equally. With the gap of 12, they need at
 * least 272 to stand side by side.
 */
const styles = StyleSheet.create({
  page: { ...centeredContent, paddingBottom: 16 },
  question: {
    paddingHorizontal: 20,
    paddingVertical: 16,
    color: colors.dusky,
    fontFamily: fonts.medium,
  },
  line: {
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
  words: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 12 },
  label: { flexGrow: 1, flexBasis: 130, color: colors.darkGray },
  all: { color: colors.dusky, fontFamily: fonts.bold },
  value: { flexGrow: 1, flexBasis: 130, color: colors.dusky, fontFamily: fonts.bold },
});
