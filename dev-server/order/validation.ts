import { BOOKING_TYPES } from '../seed/booking.ts';
import { minutesFromNow, formatDateTime } from '../clock.ts';
import type { Data } from '../data.ts';
import { HttpError } from '../errors.ts';
import { findFile } from '../routes/storage.ts';
import { languages } from '../seed/reference.ts';
import { dueOf, targetLanguageOf } from './parse.ts';

type Body = Record<string, any>;

export type FieldErrors = Record<string, string[]>;

export const validationError = (errors: FieldErrors) =>
  new HttpError(422, 'The given data was invalid.', {
    status: 'error',
    message: Object.values(errors).flat().join(' '),
    data: errors,
  });

export function ensureNoErrors(errors: FieldErrors) {
  if (Object.keys(errors).length) throw validationError(errors);
}

const isEmail = (text: unknown) => /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(String(text));
const isPhoneNumber = (text: unknown) => String(text ?? '').replace(/\D/g, '').length > 3;

const hasRecipient = ({ type, recipient }: Body) =>
  type === 'email' ? isEmail(recipient) : ['fax', 'sms'].includes(type) && isPhoneNumber(recipient);

const isOnSite = (type: string) => ['physical', 'video_physical'].includes(type);

export function validateOrder(data: Data, body: Body): FieldErrors {
  const errors: FieldErrors = {};
  const check = (field: string, isValid: unknown, text: string) => {
    if (!isValid) (errors[field] ??= []).push(text);
  };
  const isLanguage = (id: unknown) =>
    languages.some((each) => each.active && each.id === Number(id));
  const isStored = (file: Body) => findFile(data, file.key ?? file.uuid ?? file.path ?? '');
  const { type, convey } = body;

  check('type', BOOKING_TYPES.includes(type), 'The type of the booking is unknown.');
  check('from_language_id', isLanguage(body.from_language_id), 'The language is unknown.');
  check('to_language_id', isLanguage(targetLanguageOf(body)), 'The target language is unknown.');
  check(
    'to_language_id',
    Number(body.from_language_id) !== Number(targetLanguageOf(body)),
    'The languages are the same.',
  );
  check(
    body.due === undefined ? 'date' : 'due',
    /^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/.test(dueOf(body)),
    'Date and time are needed as "YYYY-MM-DD" and "HH:mm:ss".',
  );
  check(
    'duration',
    type === 'text_translation' || body.duration > 0,
    'The booking must end after it starts.',
  );
  check('address', !isOnSite(type) || body.address, 'The address is needed.');
  check(
    'video_url',
    type !== 'video_skype' || body.video_provider === 'clinic' || body.video_url,
    'The link to the meeting is needed.',
  );
  check('convey', type !== 'convey' || convey?.message, 'The message to convey is needed.');
  check('convey', type !== 'convey' || isPhoneNumber(convey?.phone), 'The phone number is needed.');
  check(
    'text_translation_files',
    type !== 'text_translation' || body.text_translation_files?.length || body.additional_text,
    'A document or a text is needed.',
  );
  for (const field of ['message_files', 'convey_files', 'text_translation_files']) {
    check(field, (body[field] ?? []).every(isStored), 'A file was not uploaded.');
  }
  check(
    'specific_translators',
    (body.specific_translators ?? []).every((id: unknown) =>
      data.people.some((each) => each.translator_data && each.id === Number(id)),
    ),
    'There is no such interpreter.',
  );
  check(
    'notification_types',
    (body.notification_types ?? []).every(hasRecipient),
    'Vänligen ange en giltig mailadress.',
  );
  return errors;
}

/**
 * Rejects a start in the past. Immediate orders may be up to an hour old, because they contain the
 * time at which the form was opened.
 */
export function ensureFutureStart(body: Body) {
  const earliest = Number(body.is_immediate)
    ? formatDateTime(minutesFromNow(-60))
    : formatDateTime(minutesFromNow(-1));
  if (dueOf(body) >= earliest) return;
  const message = 'The booking time in the past.';
  throw new HttpError(422, message, { status: 'error', message });
}
