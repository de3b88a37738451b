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

/** Some answers hold a record by itself, others a list with that record. */
export const firstRecord = <Fields extends object>(
  value: Fields | Fields[] | null | undefined,
): Fields | null => {
  if (!hasFields(value)) return null;
  return Array.isArray(value) ? value[0] : value;
};

export const bookingCustomer = <Customer extends object>(booking: {
  customer?: Customer | Customer[] | null;
}) => firstRecord(booking.customer);

/** Who has accepted it. Where nobody has, some answers hold an empty record, or an empty list. */
export const bookingInterpreter = <Interpreter extends object>(booking: {
  assigned_translator?: Interpreter | Interpreter[] | null;
}) => firstRecord(booking.assigned_translator);

/** What somebody has written. Some back-ends write "null" where that is nothing. */
export const writtenText = (text: string | null | undefined) =>
  text === 'null' ? '' : (text ?? '');

/** "Storgatan 5, 411 38 Göteborg" by its parts, without the postcode. */
const placeParts = (address: string) => {
  const parts = address.toLowerCase().split(',');
  const [street, ...places] = parts.map((part) => part.replace(/^[\d\s]{5,}/, '').trim());
  // What still has a number is a floor.
  return { street, towns: places.filter((place) => place && !/\d/.test(place)) };
};

/** People write an address with its town or without, and sometimes more before and after it. */
const isSamePlace = (one: string, other: string) => {
  const [a, b] = [placeParts(one), placeParts(other)];
  const isSameTown = b.towns.includes(a.towns[0]) || a.towns.includes(b.towns[0]);
  return a.street === b.street && (isSameTown || !a.towns.length || !b.towns.length);
};

/** How to find the customer's own rooms: at another address it would lead the interpreter to the wrong door. */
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
  /** By the English names of the weekdays. */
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

/** Weekly schedules as dated entries of the in-app calendar. */
export const transformAvailableData = (records: AvailabilityRecord[]) => records.flatMap(entriesOf);

/** Free time on one day, as "HH:mm:ss". */
export type TimeWindow = { start_time: string; end_time: string };

const MINUTE = 60;
const SLOT = 30 * MINUTE;
const DAY = 24 * 60 * MINUTE;

// Counted in seconds of the day: a clock that is put forward or back must not move a slot.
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

/** A slot every half an hour from the window's own start. The last one may end after the window. */
const slotsIn = ({ start_time, end_time }: TimeWindow) => {
  const windowStart = secondsOf(start_time);
  const until = secondsOf(end_time);
  // Some work until midnight, or into the next day.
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

/** Where windows overlap, the later one's slot stays. */
const latestOf = (slots: ReturnType<typeof slotsIn>) => {
  const latest = new Map(slots.map((entry) => [entry.slot.start, entry]));
  return slots.filter((entry) => latest.get(entry.slot.start) === entry);
};

/** The times at which a booking can start on that day, with how long the interpreter is free from then. */
export const formatAvailableSlots = (windows: TimeWindow[]) => {
  const available = get('AVAILABLE').toLowerCase();
  const slots = windows.flatMap(slotsIn).filter(({ isNextDay }) => !isNextDay);
  return latestOf(slots).map(({ slot, untilWindowEnd }) => ({
    ...slot,
    timeDiff: `${durationLabel(untilWindowEnd)} ${available}`,
    key: slot.start,
  }));
};

/** The times at which a booking can end, with how long it then is. */
export const formatEndSlots = (windows: TimeWindow[]) =>
  latestOf(windows.flatMap(slotsIn)).map(({ slot, sinceWindowStart }) => ({
    ...slot,
    timeDiff: durationLabel(sinceWindowStart),
  }));

const callWithPermission = async (number: string) => {
  if (!(await hasCallPermission()) && !(await askCallPermission())) {
    // Android asks only twice: from then on the button would be dead, where only a call helps.
    await dial(number);
    return 'Phone call permission denied';
  }
  await callNow(number);
  return 'Permission granted. Calling';
};

/** Calls a number, without a dial pad in between where the app may. */
export const immediateCall = (number: string): Promise<string> | undefined => {
  if (platform !== 'ios') return callWithPermission(number);
  // Nobody waits for it, who could hear that it failed.
  callNow(number).catch(CrashReporter.recordError);
};

/** A version text without its points, as one number: "2.4.1" is 241. */
export const convertVersion2Int = (version: string | null | undefined): number | undefined =>
  version ? Number.parseInt(version.replaceAll('.', ''), 10) : undefined;

const partsOf = (version: string) => (/^[\d.]*/.exec(version)?.[0] ?? '').split('.').map(Number);

/** How much a step counts, by the part of the version that it changes. */
const steps = [100, 10, 1];

/** How far the store is ahead: 0 is the same version, 1 the smallest step, more asks for an update. */
export const compareVersions = (store: string, running: string): number => {
  const [published, installed] = [partsOf(store), partsOf(running)];
  const differences = steps.map(
    (step, place) => step * ((published[place] ?? 0) - (installed[place] ?? 0)),
  );
  return differences.find((difference) => difference !== 0) ?? 0;
};
