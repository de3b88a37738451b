/*
 * Checks the body of an order, a change or a series and translates it into the fields of a
 * booking. The lists of names say what each kind of request may carry. `faultsOf` collects what is
 * wrong, and `refuseFaults` makes one refusal of it. `readOrder` then builds a partial booking
 * with the help of the smaller readers; it converts without checking, so the faults have to be
 * dealt with first. `datesOf` works out the days of a series. Storing the result is left to the
 * caller.
 */
import { day, minutesFromNow, stamp } from './clock.ts';
import { Refusal } from './contract.ts';
import { type Data, nextId } from './data.ts';
import { findFile } from './routes/storage.ts';
import type { Attachment, Booking, TextTranslation, TimeSlot } from './seed/booking.ts';
import { languages } from './seed/reference.ts';

// An order and a change of a booking speak of the same things in the same words.

const COMMON = [
  'type',
  'is_immediate',
  'from_language_id',
  'to_language_id',
  'date',
  'time',
  'duration',
  'gender',
  'translator_levels',
  'countries',
  'countries_required',
  'time_slots',
  'address',
  'city',
  'instructions',
  'booker_name',
  'staff_name',
  'reference',
  'additional_field',
  'message',
  'message_files',
  'notification_types',
  'video_provider',
  'video_url',
  'convey',
  'text_translation_files',
  'additional_text',
  'additional_text_words_count',
  'descriptions',
  'phone',
  'deliver_with',
  'language_pair_levels',
  'is_asking_price',
  'is_express',
  'is_stamped',
  'is_confidential',
  'created_via',
];

export const CHANGE = [...COMMON, 'id', 'due', 'last_updated_by', 'accepted_via'];

export const ORDER = [
  ...COMMON,
  'customer_id',
  'is_created_by_colleague',
  'calculate_probability',
  'specific_translators',
  'translator_trainings',
  'startTime',
  'endTime',
  'dueDate',
  'fallback_type',
  'alternative_languages',
  'additional_field_label',
  'lma',
  'client_phone',
  'staff_phone',
  'booking_specific_preference',
  'video_provider_other',
  'convey_files',
  // so spelled by the sheet that cancels a booking and has a message conveyed
  'lanuage',
  'to_languages',
  'toLanguages',
  'fromLanguage',
  'is_auto_price_enabled',
  'selected_translator_qualification_level',
];

/**
 * `datesOf` reads the start, the end, the repeat fields, the monthly fields and the excluded dates
 * from here.
 */
export const SERIES = [
  ...ORDER,
  'start_on_date',
  'end_on_date',
  'repeat_frequency',
  'repeat_period',
  'repeat_days',
  'monthly_selection',
  'monthly_dates',
  'excluded_recurring_dates',
  'recurring_dates',
];

type Body = Record<string, any>;

/** What is wrong with an order, by field. */
export type Faults = Record<string, string[]>;

/**
 * Only builds the refusal; the caller has to throw it. The message joins all texts with spaces,
 * while `data` keeps them by field: two faults of `to_language_id` and one of `address` give three
 * sentences in the message and two keys in `data`.
 */
export const refuseFaults = (faults: Faults) =>
  new Refusal(422, 'The given data was invalid.', {
    status: 'error',
    message: Object.values(faults).flat().join(' '),
    data: faults,
  });

/** When the order begins. A change says it in one field, an order in two. */
const dueOf = ({ due, date, time }: Body): string => due ?? `${date} ${time}`;

/**
 * A rough test of the shape: something, an "@", and a dot with text on both sides, all without
 * spaces.
 */
const isAddress = (text: unknown) => /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(String(text));
/**
 * Everything but digits is dropped before counting, so "+46 8-12" counts as five digits. Four are
 * enough, and a missing number has none.
 */
const isNumber = (text: unknown) => String(text ?? '').replace(/\D/g, '').length > 3;

/**
 * A type other than email, fax or sms fails here, whatever its recipient is.
 */
const hasRecipient = ({ type, recipient }: Body) =>
  type === 'email' ? isAddress(recipient) : ['fax', 'sms'].includes(type) && isNumber(recipient);

const isOnSite = (type: string) => ['physical', 'video_physical'].includes(type);

export const TYPES = [
  'phone',
  'physical',
  'video',
  'video_skype',
  'video_physical',
  'convey',
  'text_translation',
];

/** Finds what an order, or a booking after its change, lacks. */
export function faultsOf(data: Data, body: Body): Faults {
  const faults: Faults = {};
  // Records the text when `holds` is falsy, so callers may pass the value itself, such as an
  // address. Several faults of one field pile up in its list, and a faultless order leaves the
  // object empty.
  const must = (field: string, holds: unknown, text: string) => {
    if (!holds) (faults[field] ??= []).push(text);
  };
  // Ids may come as numbers or as texts. A language that is no longer active counts as unknown.
  const isLanguage = (id: unknown) =>
    languages.some((each) => each.active && each.id === Number(id));
  const isStored = (file: Body) => findFile(data, file.key ?? file.uuid ?? file.path ?? '');
  const { type, convey } = body;

  must('type', TYPES.includes(type), 'The type of the booking is unknown.');
  must('from_language_id', isLanguage(body.from_language_id), 'The language is unknown.');
  must('to_language_id', isLanguage(body.to_language_id), 'The target language is unknown.');
  // When both languages are missing, NaN differs from NaN, so this adds no second complaint to the
  // two above.
  must(
    'to_language_id',
    Number(body.from_language_id) !== Number(body.to_language_id),
    'The languages are the same.',
  );
  // The fault is filed under the field that the sender used. A missing date turns into the text
  // "undefined 10:00:00", which the pattern rejects.
  must(
    body.due === undefined ? 'date' : 'due',
    /^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/.test(dueOf(body)),
    'Date and time are needed as "YYYY-MM-DD" and "HH:mm:ss".',
  );
  // A text translation takes no booked time. For the other types a missing duration fails too,
  // since undefined is not greater than 0.
  must(
    'duration',
    type === 'text_translation' || body.duration > 0,
    'The booking must end after it starts.',
  );
  must('address', !isOnSite(type) || body.address, 'The address is needed.');
  // Only this kind of video needs a link from the customer, and not even that with the provider
  // "clinic". For plain "video", `readMeeting` makes the link itself.
  must(
    'video_url',
    type !== 'video_skype' || body.video_provider === 'clinic' || body.video_url,
    'The link to the meeting is needed.',
  );
  must('convey', type !== 'convey' || convey?.message, 'The message to convey is needed.');
  must('convey', type !== 'convey' || isNumber(convey?.phone), 'The phone number is needed.');
  must(
    'text_translation_files',
    type !== 'text_translation' || body.text_translation_files?.length || body.additional_text,
    'A document or a text is needed.',
  );
  // These lists are checked whatever the type of the booking is. A missing list counts as empty
  // and passes.
  for (const field of ['message_files', 'convey_files', 'text_translation_files']) {
    must(field, (body[field] ?? []).every(isStored), 'A file was not uploaded.');
  }
  must(
    'notification_types',
    (body.notification_types ?? []).every(hasRecipient),
    'Vänligen ange en giltig mailadress.',
  );
  return faults;
}

/** An immediate order carries the moment at which it was written. */
export function refusePast(body: Body) {
  // Both sides are padded texts of the same form, so comparing them compares the moments. At
  // 12:00:00 an ordinary order may begin at 11:59:00 but not at 11:58:59; an immediate one may go
  // back to 11:00:00.
  const earliest = stamp(minutesFromNow(Number(body.is_immediate) ? -60 : -1));
  if (dueOf(body) >= earliest) return;
  const message = 'The booking time in the past.';
  throw new Refusal(422, message, { status: 'error', message });
}

/** Uploaded files as the booking keeps them; those that it has already stay as they are. */
export function attach(data: Data, files: Body[] = [], kept: Attachment[] = []): Attachment[] {
  return files.map((file) => {
    // A file that the booking already has is matched by id and returned untouched, without a look
    // at the stored files.
    const old = kept.find((each) => each.id === file.id);
    if (old) return old;
    const stored = findFile(data, file.key ?? file.uuid);
    if (!stored) throw new Refusal(422, `"${file.name}" was not uploaded`);
    // The sent fields are spread first, so that the id, path and type set here win over them. The
    // id is the place in `data.files` plus one, so it holds only while that list keeps its order.
    return {
      ...file,
      id: data.files.indexOf(stored) + 1,
      name: file.name ?? file.file_name ?? 'attachment',
      path: stored.key,
      type: file.extension ?? 'jpg',
    };
  });
}

/**
 * Turns ["3", "7"] into [3, 7]. The default covers undefined but not null.
 */
const numbers = (list: unknown[] = []) => list.map(Number);
/**
 * "1", 1 and true give true; "0", "" and null give false. The text "true" becomes NaN and
 * therefore gives false.
 */
const flag = (value: unknown) => Boolean(Number(value));

/** Leaves out what was not said, so that a change keeps all the rest of the booking. */
const said = <Fields extends object>(fields: Fields) =>
  Object.fromEntries(
    Object.entries(fields).filter(([, value]) => value !== undefined),
  ) as Partial<Fields>;

/**
 * Three layers make the result: defaults for a new translation, then the old one, then what this
 * body says. The later layer wins, so the id and status worked out here count only when there is
 * no old translation.
 */
function readTranslation(data: Data, body: Body, old?: TextTranslation | null): TextTranslation {
  const submission_type = 'review';
  // Stays undefined when the body names no files, and the old ones are kept. An empty list is
  // something said, and removes them.
  const files =
    body.text_translation_files && attach(data, body.text_translation_files, old?.files);
  // Undefined means that nothing was said about a price. For a new translation "1" leads to status
  // 1, "awaiting_price"; "0" or silence leads to status 2, "being_translated".
  const asks = body.is_asking_price === undefined ? undefined : flag(body.is_asking_price);
  return {
    id: nextId(data.bookings.flatMap((each) => each.text_translation ?? [])),
    status: asks ? 1 : 2,
    status_code: asks ? 'awaiting_price' : 'being_translated',
    can_resubmit_file: false,
    translator_resubmit_attempt: 0,
    is_asking_price: false,
    is_express: false,
    is_stamped: false,
    is_confidential: false,
    is_scribonyx: false,
    cost: '0.00',
    deliver_with: 'vt_web',
    descriptions: '',
    additional_text: null,
    translated_text: null,
    words_amount: 0,
    phone: '',
    files: [],
    ...old,
    ...said({
      is_asking_price: asks,
      is_express: body.is_express === undefined ? undefined : flag(body.is_express),
      is_stamped: body.is_stamped === undefined ? undefined : flag(body.is_stamped),
      is_confidential: body.is_confidential === undefined ? undefined : flag(body.is_confidential),
      deliver_with: body.deliver_with,
      descriptions: body.descriptions,
      // Only a booking of documents has no text, and null says so.
      additional_text: body.additional_text === '' ? null : body.additional_text,
      words_amount: body.additional_text_words_count ?? undefined,
      phone: body.phone,
      files: files?.map((file: Attachment & Body) => ({
        ...file,
        pivot: file.pivot ?? { submission_type, words_count: file.words_count ?? 0 },
      })),
    }),
  };
}

/**
 * New files are added to the old ones, while a new text replaces the old. An empty text does so
 * too, since `??` passes over only null and undefined. With neither text nor files left the result
 * is null, and the booking has no message.
 */
function readMessage(data: Data, { message, message_files }: Body, old?: Booking['messages']) {
  const files = [...(old?.files ?? []), ...attach(data, message_files)];
  const text = message ?? old?.message ?? '';
  const id = old?.id ?? nextId(data.bookings.flatMap((each) => each.messages ?? []));
  return text || files.length ? { id, message: text, files } : null;
}

/**
 * The id is that of the booking. Types without a meeting give null rather than undefined, so a
 * change from video to phone takes the old meeting away.
 */
function readMeeting(body: Body, id: number) {
  const { type, video_provider, video_url } = body;
  if (type === 'video') {
    return { id, provider: 'jitsi', url: `https://meet.vantorel.example/room-${id}` };
  }
  if (type !== 'video_skype') return null;
  return { id, provider: video_provider || 'skype', url: video_url ?? '' };
}

/** What an order or a change says, in the words of the booking. */
export function readOrder(data: Data, body: Body, id: number, old?: Booking): Partial<Booking> {
  const { type, convey } = body;
  // `said` drops undefined but keeps null, so null clears a field and undefined leaves it alone.
  // The due time and both languages are always computed, so a change must send them as well: a
  // missing language would arrive as NaN, which is not dropped.
  return said({
    type,
    due: dueOf(body),
    duration: body.duration === undefined ? undefined : Number(body.duration),
    is_immediate: body.is_immediate === undefined ? undefined : flag(body.is_immediate),
    from_language_id: Number(body.from_language_id),
    to_language_id: Number(body.to_language_id),
    gender: body.gender,
    translator_level_ids: body.translator_levels && numbers(body.translator_levels),
    specific_translator_ids: body.specific_translators && numbers(body.specific_translators),
    training_ids: body.translator_trainings && numbers(body.translator_trainings),
    alternative_language_ids: body.alternative_languages && numbers(body.alternative_languages),
    language_pair_levels: body.language_pair_levels,
    countries: body.countries,
    countries_required:
      body.countries_required === undefined ? undefined : flag(body.countries_required),
    // Without slots the form sends none, also when it had some before.
    time_slots: (body.time_slots ?? []).map((slot: TimeSlot) => ({
      date: slot.date,
      start_time: `${slot.start_time}:00`.slice(0, 8),
      end_time: `${slot.end_time}:00`.slice(0, 8),
    })),
    address: body.address,
    city: body.city,
    instructions: body.instructions,
    booker_name: body.booker_name,
    staff_name: body.staff_name,
    client_phone: body.client_phone,
    reference: body.reference,
    lma: body.lma,
    additional_field: body.additional_field,
    additional_field_label: body.additional_field_label,
    notification_types: body.notification_types,
    messages: readMessage(data, body, old?.messages),
    video_booking: readMeeting(body, id),
    convey: convey && {
      id,
      email: '',
      additional_info: null,
      ...old?.convey,
      ...convey,
      files: old?.convey?.files ?? attach(data, body.convey_files),
    },
    text_translation:
      type === 'text_translation' ? readTranslation(data, body, old?.text_translation) : null,
  });
}

/** The days of a series. */
export function datesOf(body: Body): string[] {
  const dates: string[] = [];
  const excluded: string[] = body.excluded_recurring_dates ?? [];
  // With a time the text is read as local time; a bare date would be read as UTC and could fall on
  // another local day.
  const first = new Date(`${body.start_on_date}T12:00:00`);
  const period = Number(body.repeat_period ?? 1);
  // Works on a copy, because `setDate` changes the object and `first` is still needed for
  // counting. The last day is included.
  for (
    const date = new Date(first);
    day(date) <= body.end_on_date;
    date.setDate(date.getDate() + 1)
  ) {
    // Gives names such as "monday", the form in which `repeat_days` has to name them.
    const weekday = date.toLocaleDateString('en-GB', { weekday: 'long' }).toLowerCase();
    // Counted from the first day of the series, so it does not matter on which weekday a calendar
    // week begins.
    const weeks = Math.floor((date.getTime() - first.getTime()) / (7 * 24 * 3_600_000));
    // Counts calendar months and ignores the day: from 15 November 2024 to 3 January 2025 it is 12
    // + 0 - 10 = 2, which belongs to a period of 2.
    const months =
      (date.getFullYear() - first.getFullYear()) * 12 + date.getMonth() - first.getMonth();
    const isOnDay = (body.repeat_days ?? []).includes(weekday);
    const isOnDate = numbers(body.monthly_dates || []).includes(date.getDate());
    // A monthly series goes by dates only if `monthly_selection` says "dates"; otherwise it takes
    // every matching weekday of the month. An unknown frequency yields no days at all.
    const belongs =
      body.repeat_frequency === 'daily' ||
      (body.repeat_frequency === 'weekly' && weeks % period === 0 && isOnDay) ||
      (body.repeat_frequency === 'monthly' &&
        months % period === 0 &&
        (body.monthly_selection === 'dates' ? isOnDate : isOnDay));
    if (belongs && !excluded.includes(day(date))) dates.push(day(date));
  }
  return dates;
}
