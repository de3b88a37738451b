import { get } from '@/i18n';
import { askCallPermission, callNow, dial, hasCallPermission } from '@/platform/dialer';
import { platform } from '@/platform/device';
import { AppStore } from './appStore';
import { secondsOf } from './clockTimes';
import { CrashReporter } from './crashReporter';
import { dayjs, daysOf } from './dates';
import { hasFields } from './hasFields';

export { borderColor, color, fontSizes, scaledFontSize, textColor } from './theme';

export const parseDate = (text: string) => dayjs(text, 'YYYY-MM-DD');

/**
 * Returns the record in a response. Some responses contain it directly, others as the first item of
 * a list.
 */
export const firstRecord = <Fields extends object>(
  value: Fields | Fields[] | null | undefined,
): Fields | null => {
  if (!hasFields(value)) return null;
  return Array.isArray(value) ? value[0] : value;
};

export const bookingCustomer = <Customer extends object>(booking: {
  customer?: Customer | Customer[] | null;
}) => firstRecord(booking.customer);

/**
 * The interpreter who has accepted the booking. Without one, the server may send an empty object or
 * list.
 */
export const bookingInterpreter = <Interpreter extends object>(booking: {
  assigned_translator?: Interpreter | Interpreter[] | null;
}) => firstRecord(booking.assigned_translator);

/** Text written by a user. Some servers send "null" if there is none. */
export const writtenText = (text: string | null | undefined) =>
  text === 'null' ? '' : (text ?? '');

/** Splits "Storgatan 5, 411 38 Göteborg" into street and towns, without the postcode. */
const placeParts = (address: string) => {
  const parts = address.toLowerCase().split(',');
  const [street, ...places] = parts.map((part) => part.replace(/^[\d\s]{5,}/, '').trim());
  // Skip parts with a number, such as a floor.
  return { street, towns: places.filter((place) => place && !/\d/.test(place)) };
};

/** Whether two addresses have the same street, and the same town if both contain one. */
const isSamePlace = (one: string, other: string) => {
  const [a, b] = [placeParts(one), placeParts(other)];
  const isSameTown = b.towns.includes(a.towns[0]) || a.towns.includes(b.towns[0]);
  return a.street === b.street && (isSameTown || !a.towns.length || !b.towns.length);
};

/**
 * The customer's instructions for finding the entrance (`address_2`). Undefined if the booking is
 * at another address.
 */
export const entranceInstructions = (
  customer: { [field: string]: any } | null | undefined,
  address: string | null | undefined,
): string | null | undefined => {
  const { address: own, address_2 } = customer ?? {};
  return !address || !own || isSamePlace(address, own) ? address_2 : undefined;
};

type Language = { id?: number | string; language: string; [field: string]: any };

export const languageById = (id: unknown): Language => {
  const { allLanguages = [] } = AppStore.getState().languages as { allLanguages?: Language[] };
  return allLanguages.find((language) => language.id === id) ?? { language: 'Language Missing' };
};

type ScheduleEntry = { start_time: string; end_time: string; booking_types: string[] };

/** An interpreter's weekly schedule over a period. */
export type AvailabilityRecord = {
  id: number;
  translator_id?: number;
  start_date: string;
  end_date: string;
  /** The times of each weekday, by its English name. */
  translatorSchedule: Record<
    string,
    { active: boolean; day_schedule?: ScheduleEntry[] | null } | undefined
  >;
};

const entriesOf = (record: AvailabilityRecord) => {
  const { id, translator_id, translatorSchedule } = record;
  const entries = [];
  for (const date of daysOf(record.start_date, record.end_date)) {
    const day = date.locale('en').format('dddd');
    const schedule = translatorSchedule?.[day];
    if (!schedule?.active) continue;
    const text = date.format('YYYY-MM-DD');
    for (const { start_time, end_time, booking_types } of schedule.day_schedule ?? [])
      entries.push({
        id,
        translator_id,
        isAvailable: true,
        day,
        available_from: `${text} ${start_time}`,
        available_until: `${text} ${end_time}`,
        translator_available_booking_types: booking_types,
      });
  }
  return entries;
};

/** Converts weekly schedules to calendar entries with dates. */
export const transformAvailableData = (records: AvailabilityRecord[]) => records.flatMap(entriesOf);

/** A period of one day in which an interpreter is free. Both times are "HH:mm:ss". */
export type TimeWindow = { start_time: string; end_time: string };

const MINUTE = 60;
const SLOT = 30 * MINUTE;
const DAY = 24 * 60 * MINUTE;

// Uses seconds since midnight instead of dates, so that daylight saving time can't shift a slot.
const timeOf = (seconds: number) =>
  [Math.floor(seconds / 3600) % 24, Math.floor(seconds / MINUTE) % 60, seconds % MINUTE]
    .map((part) => String(part).padStart(2, '0'))
    .join(':');

const durationLabel = (seconds: number) => {
  const hours = Math.floor(seconds / 3600);
  const minutes = Math.floor(seconds / MINUTE) % 60;
  return [hours > 0 && `${hours}hr`, (minutes > 0 || hours === 0) && `${minutes}mins`]
    .filter(Boolean)
    .join(' & ');
};

/** A slot every 30 minutes from the start of the window. The last slot may end after the window. */
const slotsIn = ({ start_time, end_time }: TimeWindow) => {
  const windowStart = secondsOf(start_time);
  const until = secondsOf(end_time);
  // The window can end at midnight or on the next day.
  const windowEnd = until < windowStart || until === 0 ? until + DAY : until;
  const slots = [];
  for (let start = windowStart; start < windowEnd; start += SLOT) {
    const end = start + SLOT;
    slots.push({
      slot: { start: timeOf(start), end: timeOf(end), startTime: start_time, endTime: end_time },
      isNextDay: start >= DAY,
      sinceWindowStart: end - windowStart,
      untilWindowEnd: windowEnd - start,
    });
  }
  return slots;
};

/** If windows overlap, several slots have the same start: keep the one of the last window. */
const latestOf = (slots: ReturnType<typeof slotsIn>) => {
  const latest = new Map(slots.map((entry) => [entry.slot.start, entry]));
  return slots.filter((entry) => latest.get(entry.slot.start) === entry);
};

/**
 * Start times for a booking on that day, each with how long the interpreter stays free from then
 * on.
 */
export const formatAvailableSlots = (windows: TimeWindow[]) => {
  const available = get('AVAILABLE').toLowerCase();
  const slots = windows.flatMap(slotsIn).filter(({ isNextDay }) => !isNextDay);
  return latestOf(slots).map(({ slot, untilWindowEnd }) => ({
    ...slot,
    timeDiff: `${durationLabel(untilWindowEnd)} ${available}`,
    key: slot.start,
  }));
};

/** End times for a booking, each with the duration that the booking would have. */
export const formatEndSlots = (windows: TimeWindow[]) =>
  latestOf(windows.flatMap(slotsIn)).map(({ slot, sinceWindowStart }) => ({
    ...slot,
    timeDiff: durationLabel(sinceWindowStart),
  }));

const callWithPermission = async (number: string) => {
  if (!(await hasCallPermission()) && !(await askCallPermission())) {
    // Without the permission, open the dial pad. Android only asks for it twice: afterwards, the
    // button would do nothing.
    await dial(number);
    return 'Phone call permission denied';
  }
  await callNow(number);
  return 'Permission granted. Calling';
};

/** Calls a number directly. Opens the dial pad only if the app isn't allowed to call. */
export const immediateCall = (number: string): Promise<string> | undefined => {
  if (platform !== 'ios') return callWithPermission(number);
  // Callers don't await the call, so report its errors here.
  callNow(number).catch(CrashReporter.recordError);
};

/** Removes the dots from a version: "2.4.1" is 241. */
export const convertVersion2Int = (version: string | null | undefined): number | undefined =>
  version ? Number.parseInt(version.replaceAll('.', ''), 10) : undefined;

const partsOf = (version: string) => (/^[\d.]*/.exec(version)?.[0] ?? '').split('.').map(Number);

/** What a difference of one in the major, minor and patch version counts. */
const weights = [100, 10, 1];

/**
 * The difference between the version in the store and the installed one. 0: up to date. 1: a new
 * patch version. More: the user should update.
 */
export const compareVersions = (store: string, running: string): number => {
  const [published, installed] = [partsOf(store), partsOf(running)];
  const differences = weights.map(
    (step, place) => step * ((published[place] ?? 0) - (installed[place] ?? 0)),
  );
  return differences.find((difference) => difference !== 0) ?? 0;
};
