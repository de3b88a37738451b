import type { Attachment, Booking, TextTranslation, TimeSlot } from '../seed/booking.ts';
import type { Data } from '../data.ts';
import { findById, nextId } from '../lists.ts';
import { getFile } from '../routes/storage.ts';
import { SWEDISH } from '../seed/languages.ts';

type Body = Record<string, any>;

/** A request to change a booking contains the start as `due`, an order as `date` and `time`. */
export const dueOf = ({ due, date, time }: Body): string => due ?? `${date} ${time}`;

/**
 * When the app validates a translation, it sends the target languages in `toLanguages`. A message
 * that replaces a cancelled meeting has no target language: use Swedish.
 */
export const targetLanguageOf = ({ type, to_language_id, toLanguages }: Body) =>
  to_language_id ?? toLanguages?.[0]?.id ?? (type === 'convey' ? SWEDISH : undefined);

/** Converts uploaded files to attachments. Existing attachments stay as they are. */
export function toAttachments(
  data: Data,
  files: Body[] = [],
  kept: Attachment[] = [],
): Attachment[] {
  return files.map((file) => {
    const existing = findById(kept, file.id);
    if (existing) return existing;
    const stored = getFile(data, file.key ?? file.uuid ?? file.path);
    return {
      ...file,
      id: data.files.indexOf(stored) + 1,
      name: file.name ?? file.file_name ?? 'attachment',
      path: stored.key,
      type: file.extension ?? 'jpg',
    };
  });
}

const toNumbers = (list: unknown[] = []) => list.map(Number);
const toFlag = (value: unknown) => (value === undefined ? undefined : Boolean(Number(value)));

/** Drops missing fields, so that a change doesn't overwrite the rest of the booking. */
const omitUndefined = <Fields extends object>(fields: Fields) =>
  Object.fromEntries(
    Object.entries(fields).filter(([, value]) => value !== undefined),
  ) as Partial<Fields>;

function readTranslation(data: Data, body: Body, old?: TextTranslation | null): TextTranslation {
  const submission_type = 'review';
  const files =
    body.text_translation_files && toAttachments(data, body.text_translation_files, old?.files);
  const isAskingPrice = toFlag(body.is_asking_price);
  return {
    id: nextId(data.bookings.flatMap((each) => each.text_translation ?? [])),
    status: isAskingPrice ? 1 : 2,
    status_code: isAskingPrice ? 'awaiting_price' : 'being_translated',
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
    ...omitUndefined({
      is_asking_price: isAskingPrice,
      is_express: toFlag(body.is_express),
      is_stamped: toFlag(body.is_stamped),
      is_confidential: toFlag(body.is_confidential),
      deliver_with: body.deliver_with,
      descriptions: body.descriptions,
      // If only documents are translated, the app sends an empty text, and the server stores null.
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

function readMessage(data: Data, { message, message_files }: Body, old?: Booking['messages']) {
  const files = [...(old?.files ?? []), ...toAttachments(data, message_files)];
  const text = message ?? old?.message ?? '';
  const id = old?.id ?? nextId(data.bookings.flatMap((each) => each.messages ?? []));
  return text || files.length ? { id, message: text, files } : null;
}

function readMeeting(data: Data, body: Body, id: number) {
  const { type, video_provider, video_url } = body;
  if (type === 'video_skype') {
    return { id, provider: video_provider || 'skype', url: video_url ?? '' };
  }
  const provider = type === 'video' ? 'jitsi' : type;
  const url = `${data.url}meeting/room-${id}`;
  return type.startsWith('video') ? { id, provider, url } : null;
}

export function parseOrder(data: Data, body: Body, id: number, old?: Booking): Partial<Booking> {
  const { type, convey } = body;
  return omitUndefined({
    type,
    due: dueOf(body),
    duration: body.duration === undefined ? undefined : Number(body.duration),
    is_immediate: toFlag(body.is_immediate),
    from_language_id: Number(body.from_language_id),
    to_language_id: Number(targetLanguageOf(body)),
    gender: body.gender,
    translator_level_ids: body.translator_levels && toNumbers(body.translator_levels),
    specific_translator_ids: body.specific_translators && toNumbers(body.specific_translators),
    training_ids: body.translator_trainings && toNumbers(body.translator_trainings),
    alternative_language_ids: body.alternative_languages && toNumbers(body.alternative_languages),
    language_pair_levels: body.language_pair_levels,
    countries: body.countries,
    countries_required: toFlag(body.countries_required),
    // Treat missing `time_slots` as an empty list: the app omits the field when the last slot has
    // been removed.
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
    staff_phone: body.staff_phone,
    client_phone: body.client_phone,
    reference: body.reference,
    lma: body.lma,
    additional_field: body.additional_field,
    additional_field_label: body.additional_field_label,
    notification_types: body.notification_types,
    messages: readMessage(data, body, old?.messages),
    video_booking: readMeeting(data, body, id),
    convey: convey && {
      id,
      email: '',
      additional_info: null,
      ...old?.convey,
      ...convey,
      files: old?.convey?.files ?? toAttachments(data, body.convey_files),
    },
    text_translation:
      type === 'text_translation' ? readTranslation(data, body, old?.text_translation) : null,
  });
}
