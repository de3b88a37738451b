import { get } from '@/i18n';
import { packageName, platform } from '@/platform/device';
import { Config, type Settings } from './config';
import { openUrl } from './openUrl';

/** Whether a switch of the edition is on. */
export const getInfo = (key?: keyof Settings) => !!key && Config[key] === 'true';

/** Opens the running edition's page in the store, where its newest version is. */
export const openApp = () =>
  openUrl(
    platform === 'ios'
      ? `https://apps.apple.com/app/id${Config.APPLE_STORE_ID}`
      : `https://play.google.com/store/apps/details?id=${packageName()}`,
  );

export type LanguageOption = { value: string; label: string };

const defaultLanguages: LanguageOption[] = [
  { value: 'en', label: 'English' },
  { value: 'sv', label: 'Svenska' },
];

const featuredLanguages: LanguageOption[] = [
  ...defaultLanguages,
  { value: 'da', label: 'Dansk' },
  { value: 'nor', label: 'Norsk' },
  { value: 'ger', label: 'Deutsche' },
];

/** The languages that the user can choose from. */
export const getLanguages = () => (getInfo('MULTI_TENANCY') ? featuredLanguages : defaultLanguages);

/** Minutes as people say them: "1 h 30 min". */
export const handleDuration = (minutes: number): string => {
  const hours = Math.trunc(minutes / 60);
  const rest = Math.round(minutes - 60 * hours);
  return [hours && `${hours} ${get('HOUR2')}`, rest && `${rest} ${get('MIN')}`]
    .filter(Boolean)
    .join(' ');
};

/** A text that no line break may part, such as a phone number. */
export const preventLineBreaks = (text: string) =>
  text.replaceAll(' ', '\u00a0').replaceAll('-', '-\u2060');

/** Lets a line end between any two words. Some texts forbid it, and would break within one on a small screen. */
export const allowLineBreaks = (text: string) => text.split(/\s+/).join(' ');

// Screen readers say 123 as one number; a booking's number has to be heard digit by digit.

export const splitTextFoVoiceOver = (value: number | string | null | undefined, suffix = '') =>
  value ? [...String(value)].join(typeof value === 'number' ? ' ' : ',') + suffix : '';

/**
 * Says numbers digit by digit, but not dates and times. Texts of the back-end can be missing; no screen may
 * fail for that.
 */
export const handleAccesability = (text: string | null | undefined) =>
  String(text ?? '').replace(/\d{4}-\d\d-\d\d|\d+(:\d\d)+|\d+/g, (number) =>
    /\D/.test(number) ? number : [...number].join(','),
  );

/** The name of a group of booking issues, as shown. */
export const handlBookingIssueVerbiage = (name: string) => {
  if (name === 'Low Feedback') return get('LOW_FEEDBACK');
  if (name === 'Booking Problem') return get('BOOKING_PROBLEM');
  return name;
};

const importantToCustomers = [
  'booking-issue.customer.report',
  'ticket.created',
  'blog.created',
  'survey.created',
  'booking-issue.events.reminder',
];

const importantToInterpreters = [
  'ticket.created',
  'booking.late_cancel',
  'booking.accepted.by.admin',
  'booking.not-pickup-warning',
  'survey.created',
  'booking-issue.events.reminder',
];

export const isImportantNotification = (type: string, isCustomer: boolean) =>
  (isCustomer ? importantToCustomers : importantToInterpreters).includes(type);
