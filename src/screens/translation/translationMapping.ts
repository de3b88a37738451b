/*
 * Turns a booked text translation into editable form fields, and turns the edited fields back into
 * a request. `fieldsOf` fills the edit form when it is created. `orderOf` takes the booking again
 * next to the fields, because the saved files and two of the flags are read from it and not from
 * the form. Whether the booking is pending decides both which fields are locked and which ones are
 * required.
 */
import { createForm } from '@/components';
import { TRANSLATOR_QUALIFICATION_LEVELS } from '@/core/constants';
import { clientName } from '@/core/http/api';
import { languageById } from '@/core/languageById';
import { get } from '@/i18n';
import {
  sharedFieldsOf,
  missingSharedFields,
  sharedRequest,
} from '@/screens/booking-create/edit/sharedMapping';
import { bookingTopics, type FormMapping } from '@/screens/booking-create/edit/formMapping';
import type { Booking } from '@/store/bookings/records';
import { isPending } from '@/store/bookings/rules';
import {
  flag,
  levelsOf,
  missingOrderFields,
  type Level,
  type TextDocument,
  type TranslationFields,
  type TranslationForm,
} from './translationForm';
import { totalTextWords } from './words';

/**
 * Two or more saved levels become 'all', a single one keeps its own code, and an empty or absent
 * list becomes null.
 */
const levelOf = ({ language_pair_levels }: Booking): Level | null => {
  const codes = (language_pair_levels ?? []).map(({ code }) => code);
  return codes.length > 1 ? 'all' : ((codes[0] as Level | undefined) ?? null);
};

const documentsOf = ({ text_translation: text }: Booking) => (text?.files ?? []) as TextDocument[];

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
      describe: ({ textToTranslate }) => textToTranslate,
    },
    {
      title: 'TRANSLATOR_QUALIFICATION_LEVELS',
      fields: ['selectedTranslatorQualificationLevel'],
      // `flatMap` drops the levels that don't match, so a level of null gives an empty list.
      describe: ({ selectedTranslatorQualificationLevel: level }) =>
        TRANSLATOR_QUALIFICATION_LEVELS.flatMap(({ value, text }) =>
          value === level ? get(text) : [],
        ),
    },
    {
      title: 'ALTERNATIVE',
      fields: ['isStamped', 'isConfidential', 'deliverWith'],
      // An option that is off leaves `false` in its place. The delivery line is there in both
      // cases: 'mail' gives one text, and any other value, such as 'vt_web', gives the other.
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
    // The kind of text is derived: a non-empty `additional_text` means 'text', anything else means
    // 'document'.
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
    // With saved files 4 and 7 and a removal of 7, only 4 is kept. Without removals, `every` is
    // true for each file, so they all stay.
    const remaining = documentsOf(booking).filter(({ id }) =>
      fields.attachmentsToRemove.every(({ file_id }) => file_id !== id),
    );
    // The shared values are spread first, so that the values below win where both set the same
    // key.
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

/**
 * The check keeps using the booking given here, so a booking whose status has changed needs a new
 * form.
 */
export const createTranslationEditForm = (booking: Booking): TranslationForm =>
  createForm(translationMapping.fieldsOf(booking), {
    // Require only the fields that are shown: most are hidden once the order was accepted.
    missingIn: (fields) => [
      ...(isPending(booking) ? missingOrderFields(fields) : []),
      ...missingSharedFields(booking, fields),
    ],
  });
