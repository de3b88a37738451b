/*
 * Holds the whole path of a text translation order: the empty form, the check for missing fields,
 * the request, the choice of pricing, and the way back from a saved booking to a form. A new order
 * starts in `newTranslation`, becomes a request in `toTranslationRequest`, and the same function
 * later tells `resetForm` whether the form still matches what was ordered. A saved booking goes
 * through `translationMapping` instead. Both paths share `missingIn`, `flag` and `levelsOf`, so a
 * change to one of these affects new and edited orders alike.
 */
import isEqual from 'fast-deep-equal';
import { createForm } from '@/components';
import { withSeconds } from '@/core/clockTimes';
import { Config } from '@/core/config';
import { DOCUMENTS, TRANSLATOR_QUALIFICATION_LEVELS } from '@/core/constants';
import { clientName } from '@/core/http/api';
import type { Id } from '@/core/http/endpoints';
import type { LocalFile } from '@/core/http/fileStorage';
import { languageById } from '@/core/languageById';
import { get } from '@/i18n';
import {
  sharedFieldsOf,
  missingSharedFields,
  sharedRequest,
} from '@/screens/booking-create/edit/sharedMapping';
import { bookingTopics, type FormMapping } from '@/screens/booking-create/edit/formMapping';
import { emptyOrder, type OrderFields, type OrderForm } from '@/screens/booking-create/parts/order';
import type { Attachment, BookingOrder } from '@/store/bookings/forms';
import type { Booking } from '@/store/bookings/records';
import { isPending } from '@/store/bookings/rules';
import type { User } from '@/store/user/records';
import { isCounted, hasWordSpaces, totalTextWords } from './words';

/** An uploaded document. It has an `id` once the order was saved. */
export type TextDocument = Partial<Attachment> &
  Partial<LocalFile> & {
    id?: number;
    display_name?: string;
    path?: string;
    can_delete?: boolean;
    /** Contains the word count of a saved document. */
    pivot?: { words_count?: number };
  };

/**
 * Derived from the constant, so the allowed values follow the list that is also used to describe a
 * level.
 */
type Level = (typeof TRANSLATOR_QUALIFICATION_LEVELS)[number]['value'];

type Translation = {
  toLanguageIds: Id[];
  descriptions: string;
  /** Whether the documents or the typed text are ordered. The form keeps the content of both. */
  textTransType: 'document' | 'text';
  attachments: TextDocument[];
  textToTranslate: string;
  /** Null for some older bookings. */
  selectedTranslatorQualificationLevel: Level | null;
  isStamped: boolean;
  isConfidential: boolean;
  deliverWith: string;
  telephone: string;
  isAutoPriceEnabled: boolean;
  /** The number of running uploads. The order can't be sent until they have finished. */
  uploading: number;
  /** Saved documents that are deleted when the form is saved. */
  attachmentsToRemove: { booking_id: Id; file_id: Id }[];
};

/** The fields of a translation order. `dueDate` and `startTime` are its deadline. */
type TranslationFields = OrderFields & Translation;
export type TranslationForm = OrderForm<TranslationFields>;

/**
 * The setting is a string, so only the exact text 'true' turns the time on. It is read on each
 * call, not once at import.
 */
const includesTime = () => Config.TEXT_TRANSLATION_INCLUDE_TIME_WHEN_CREATE === 'true';

/**
 * A function rather than a constant, so that each form gets its own arrays. When the time is left
 * out of the form, the deadline is the end of the chosen day. Otherwise the time starts empty, and
 * `missingIn` reports it until it is filled in.
 */
const newFields = (): TranslationFields => ({
  ...emptyOrder,
  type: 'text_translation',
  startTime: includesTime() ? '' : '23:59:00',
  toLanguageIds: [],
  descriptions: '',
  textTransType: 'document',
  attachments: [],
  textToTranslate: '',
  selectedTranslatorQualificationLevel: 'all',
  isStamped: false,
  isConfidential: false,
  deliverWith: 'vt_web',
  telephone: '',
  isAutoPriceEnabled: false,
  uploading: 0,
  attachmentsToRemove: [],
});

/**
 * Checks only the chosen kind. With 'document' chosen and no attachment, typed text doesn't help:
 * the result is still 'attachments'. Text of nothing but spaces counts as missing.
 */
const missingMaterial = ({ textTransType, attachments, textToTranslate }: Translation) => {
  if (textTransType === 'text') return textToTranslate.trim() ? [] : ['textToTranslate'];
  return attachments.length ? [] : ['attachments'];
};

/**
 * Returns the names of the fields that still need a value, so an empty list means that nothing is
 * missing. Spaces around the phone number don't count towards its four characters: ' 123 ' is
 * reported, '1234' is not.
 */
const missingIn = (fields: TranslationFields): string[] => [
  ...(fields.languageId === null ? ['languageId'] : []),
  ...(fields.toLanguageIds.length ? [] : ['toLanguageIds']),
  ...missingMaterial(fields),
  ...(fields.descriptions.trim() ? [] : ['descriptions']),
  ...(fields.dueDate ? [] : ['dueDate']),
  ...(fields.startTime ? [] : ['startTime']),
  ...(fields.telephone.trim().length >= 4 ? [] : ['telephone']),
];

export const newTranslation = (): TranslationForm =>
  createForm(newFields(), {
    // The message is required here and not in `missingIn`, because the edit form uses that
    // function too. After trimming, it needs two characters.
    missingIn: (fields) => [
      ...missingIn(fields),
      ...(fields.message.trim().length >= 2 ? [] : ['message']),
    ],
  });

/** Whether the server can count the words of a document. That depends on its file extension. */
export const isCountable = ({ name }: { name?: string | null }) =>
  !!name && DOCUMENTS.includes(`.${name.split('.').at(-1)}`);

/**
 * Accepts booleans as well as numbers and numeric strings: true and '1' give 1, while false, '0',
 * null and undefined give 0. The detour through `Number` matters for '0', which is truthy as a
 * string.
 */
const flag = (value: unknown) => (Number(value) ? 1 : 0);

/**
 * The reverse of `levelOf`: 'all' is written out as both codes, which `levelOf` reads back as
 * 'all' because there is more than one. Null becomes an empty list and is read back as null.
 */
const levelsOf = ({ selectedTranslatorQualificationLevel: level }: Translation) =>
  level === 'all' ? ['certified', 'non-certified'] : level ? [level] : [];

/**
 * The `id` comes last, so the requested one wins over an `id` in the language record.
 */
const languageOf = (id: Id) => ({ ...languageById(id), id });

/** The order as entered in the form. The price is added later. */
export const toTranslationRequest = (fields: TranslationFields): BookingOrder => {
  // Only the chosen kind goes into the request, although the form may hold both. For 'text' the
  // file list is empty; for 'document' the text is empty and its word count is null. Check the
  // fields first: the `!` on `languageId` only silences the compiler, and a null would end up in
  // the request.
  const isText = fields.textTransType === 'text';
  return {
    type: 'text_translation',
    is_immediate: 0,
    from_language_id: fields.languageId!,
    fromLanguage: languageOf(fields.languageId!),
    toLanguages: fields.toLanguageIds.map(languageOf),
    message: fields.message,
    date: fields.dueDate,
    time: withSeconds(fields.startTime),
    duration: 10,
    gender: 'male,female',
    translator_levels: [],
    language_pair_levels: levelsOf(fields),
    descriptions: fields.descriptions,
    phone: fields.telephone,
    is_express: 0,
    is_stamped: flag(fields.isStamped),
    is_confidential: flag(fields.isConfidential),
    deliver_with: fields.deliverWith,
    text_translation_files: isText ? [] : fields.attachments,
    additional_text_words_count: isText ? totalTextWords(fields.textToTranslate) : null,
    additional_text: isText ? fields.textToTranslate : '',
    is_auto_price_enabled: fields.isAutoPriceEnabled,
    selected_translator_qualification_level: fields.selectedTranslatorQualificationLevel!,
  };
};

/**
 * Resets the form after an order, except for the message and the kind of text. If the user has
 * already changed the form for the next order, it stays as it is.
 */
export const resetForm = (form: TranslationForm, ordered: BookingOrder) => {
  const fields = form.get();
  // Builds the request again from the current fields and compares it in depth. `ordered` therefore
  // has to be the request as `toTranslationRequest` made it: one additional key, such as a price,
  // makes the two differ, and the form is not reset.
  if (!isEqual(toTranslationRequest(fields), ordered)) return;
  const { message, textTransType, uploading } = fields;
  // `uploading` is carried over because a reset doesn't stop running uploads, and their number has
  // to stay right.
  form.set({ ...newFields(), message, textTransType, uploading });
  // Has to follow `set`, so that the emptied fields are what counts as saved.
  form.markAsSaved();
};

/**
 * Where the price comes from. "agency": the agency sets it later. "quotation": the user sees an
 * estimate before ordering. "bill": the user only sees it on the bill.
 */
export const pricingOf = (
  { text_translation_files = [], additional_text, is_auto_price_enabled }: BookingOrder,
  user: User | null,
): 'agency' | 'quotation' | 'bill' => {
  // One file with fewer than five counted words is enough to leave the whole order to the agency.
  // A typed text has no files, and `every` is true for an empty list, so it passes on to the next
  // check.
  if (!text_translation_files.every(isCounted)) return 'agency';
  // Thirty Chinese characters without a space are one "word", and 30 > 1, so the agency sets the
  // price. For documents the text is empty, and 0 <= 0 lets them pass.
  if (!hasWordSpaces(additional_text ?? '')) return 'agency';
  if (!is_auto_price_enabled) return 'bill';
  const municipality = user?.customer_data?.department?.company?.municipality;
  // Every step on the way to the municipality may be absent. Only an explicit `true` gives a
  // quotation, so a missing user or company ends at the agency.
  return municipality?.asking_price_enabled === true ? 'quotation' : 'agency';
};

// Changing an ordered translation

const levelOf = ({ language_pair_levels }: Booking): Level | null => {
  const codes = (language_pair_levels ?? []).map(({ code }) => code);
  return codes.length > 1 ? 'all' : ((codes[0] as Level | undefined) ?? null);
};

/**
 * A booking without a text translation, or without files, gives an empty list, so callers can
 * filter and spread the result directly.
 */
const documentsOf = ({ text_translation: text }: Booking) => (text?.files ?? []) as TextDocument[];

/** Maps an ordered translation to the fields of the form, and back. */
export const translationMapping: FormMapping<TranslationFields> = {
  topics: [
    ...bookingTopics,
    {
      title: 'TARGET_LANGUAGE',
      fields: ['toLanguageIds'],
      describe: ({ toLanguageIds }) => toLanguageIds.map((id) => languageById(id).language),
    },
    { title: 'DESCRIPTION_OF_TEXT', fields: ['descriptions'] },
    {
      title: 'TEXT_TO_TRANSLATE',
      fields: ['textTransType', 'textToTranslate'],
      // Describes the typed text only. For an order of documents this is an empty string.
      describe: ({ textToTranslate }) => textToTranslate,
    },
    {
      title: 'TRANSLATOR_QUALIFICATION_LEVELS',
      fields: ['selectedTranslatorQualificationLevel'],
      describe: ({ selectedTranslatorQualificationLevel: level }) =>
        TRANSLATOR_QUALIFICATION_LEVELS.flatMap(({ value, text }) =>
          value === level ? get(text) : [],
        ),
    },
    {
      title: 'ALTERNATIVE',
      fields: ['isStamped', 'isConfidential', 'deliverWith'],
      describe: ({ isStamped, isConfidential, deliverWith }) => [
        isStamped && get('NEED_TO_DOCUMENT_THE_DOCUMENT'),
        isConfidential && get('IS_DOCUMENT_CONFIDENTIAL'),
        get(deliverWith === 'mail' ? 'MAIL' : 'DO_NOT_SEND_DOCUMENTS_BY_MAIL'),
      ],
    },
    { title: 'TELEPHONE', fields: ['telephone'] },
  ],
  fieldsOf(booking) {
    const { text_translation: text, to_language_id } = booking;
    return {
      ...sharedFieldsOf(booking),
      toLanguageIds: to_language_id ? [to_language_id] : [],
      descriptions: text?.descriptions ?? '',
      textTransType: text?.additional_text ? 'text' : 'document',
      attachments: documentsOf(booking),
      textToTranslate: text?.additional_text ?? '',
      selectedTranslatorQualificationLevel: levelOf(booking),
      isStamped: !!text?.is_stamped,
      isConfidential: !!text?.is_confidential,
      deliverWith: text?.deliver_with ?? 'vt_web',
      telephone: text?.phone ?? '',
      isAutoPriceEnabled: false,
      uploading: 0,
      attachmentsToRemove: [],
    };
  },
  // A pending booking locks nothing. Later, the fields listed here are locked, and others, such as
  // `message`, are not.
  lockedFields: (booking) =>
    isPending(booking)
      ? []
      : [
          'languageId',
          'toLanguageIds',
          'dueDate',
          'startTime',
          'descriptions',
          'attachments',
          'attachmentsToRemove',
          'textToTranslate',
          'selectedTranslatorQualificationLevel',
          'isStamped',
          'isConfidential',
          'deliverWith',
          'telephone',
        ],
  orderOf(booking, fields, files) {
    const isText = fields.textTransType === 'text';
    const { text_translation: text } = booking;
    // Starts from the files of the booking, not from `fields.attachments`, so removing a saved
    // file takes an entry in `attachmentsToRemove`. The ids are compared strictly, without
    // conversion between number and string.
    const remaining = documentsOf(booking).filter(({ id }) =>
      fields.attachmentsToRemove.every(({ file_id }) => file_id !== id),
    );
    // `is_asking_price` and `is_express` are passed on from the booking, so saving an edit doesn't
    // reset them. The first target language is the only one sent, as a booking has just one.
    return {
      ...sharedRequest(booking, fields),
      accepted_via: clientName,
      type: 'text_translation',
      to_language_id: fields.toLanguageIds[0],
      additional_text: isText ? fields.textToTranslate : null,
      descriptions: fields.descriptions,
      phone: fields.telephone,
      is_asking_price: flag(text?.is_asking_price),
      is_express: flag(text?.is_express),
      is_stamped: flag(fields.isStamped),
      is_confidential: flag(fields.isConfidential),
      language_pair_levels: levelsOf(fields),
      deliver_with: fields.deliverWith,
      additional_text_words_count: isText ? totalTextWords(fields.textToTranslate) : null,
      text_translation_files: [...remaining, ...files],
      message_files: [],
    };
  },
};

export const createTranslationEditForm = (booking: Booking): TranslationForm =>
  createForm(translationMapping.fieldsOf(booking), {
    // Once the order was accepted, most fields are hidden, so they can't be required.
    missingIn: (fields) => [
      ...(isPending(booking) ? missingIn(fields) : []),
      ...missingSharedFields(booking, fields),
    ],
  });
