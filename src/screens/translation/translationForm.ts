import isEqual from 'fast-deep-equal';
import { createForm } from '@/components';
import { withSeconds } from '@/core/clockTimes';
import { Config } from '@/core/config';
import { DOCUMENTS, TRANSLATOR_QUALIFICATION_LEVELS } from '@/core/constants';
import type { Id } from '@/core/http/endpoints';
import type { LocalFile } from '@/core/http/fileStorage';
import { languageById } from '@/core/languageById';
import { emptyOrder, type OrderFields, type OrderForm } from '@/screens/booking-create/parts/order';
import type { Attachment, BookingOrder } from '@/store/bookings/forms';
import { totalTextWords } from './words';

/** An uploaded document. It has an `id` once the order was saved. */
export type TextDocument = Partial<Attachment> &
  Partial<LocalFile> & {
    id?: number;
    display_name?: string;
    path?: string;
    can_delete?: boolean;
    /** Contains the word count. Only saved documents have this record. */
    pivot?: { words_count?: number };
  };

export type Level = (typeof TRANSLATOR_QUALIFICATION_LEVELS)[number]['value'];

type Translation = {
  toLanguageIds: Id[];
  descriptions: string;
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
  /** The number of running uploads. They must finish before the order can be sent. */
  uploading: number;
  /** Saved documents to delete when the form is saved. */
  attachmentsToRemove: { booking_id: Id; file_id: Id }[];
};

/** `dueDate` and `startTime` are the deadline of the translation. */
export type TranslationFields = OrderFields & Translation;
export type TranslationForm = OrderForm<TranslationFields>;

const includesTime = () => Config.TEXT_TRANSLATION_INCLUDE_TIME_WHEN_CREATE === 'true';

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

const missingMaterial = ({ textTransType, attachments, textToTranslate }: Translation) => {
  if (textTransType === 'text') return textToTranslate.trim() ? [] : ['textToTranslate'];
  return attachments.length ? [] : ['attachments'];
};

export const missingOrderFields = (fields: TranslationFields): string[] => [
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
    missingIn: (fields) => [
      ...missingOrderFields(fields),
      ...(fields.message.trim().length >= 2 ? [] : ['message']),
    ],
  });

/** Whether the server can count the words of this document: it only supports some file types. */
export const isCountable = ({ name }: { name?: string | null }) =>
  !!name && DOCUMENTS.includes(`.${name.split('.').at(-1)}`);

export const flag = (value: unknown) => (Number(value) ? 1 : 0);

export const levelsOf = ({ selectedTranslatorQualificationLevel: level }: Translation) => {
  if (level === 'all') return ['certified', 'non-certified'];
  return level ? [level] : [];
};

const languageOf = (id: Id) => ({ ...languageById(id), id });

export const toTranslationRequest = (fields: TranslationFields): BookingOrder => {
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
 * Empties the form after an order, but keeps the message and the kind of text. Does nothing if the
 * user has already changed the form for the next order.
 */
export const resetForm = (form: TranslationForm, ordered: BookingOrder) => {
  const fields = form.get();
  if (!isEqual(toTranslationRequest(fields), ordered)) return;
  const { message, textTransType, uploading } = fields;
  form.set({ ...newFields(), message, textTransType, uploading });
  form.markAsSaved();
};
