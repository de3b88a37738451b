import { get } from '@/i18n';
import { packageName, platform } from '@/platform/device';
import { Config, type Settings } from './config';
import { openUrl } from './openUrl';

/** Whether a flag of the brand is on. */
export const getInfo = (key?: keyof Settings) => !!key && Config[key] === 'true';

/** Opens the app's page in the App Store or on Google Play. */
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

/** "1 h 30 min" for 90 minutes. */
export const handleDuration = (minutes: number): string => {
  const hours = Math.trunc(minutes / 60);
  const rest = Math.round(minutes - 60 * hours);
  return [hours && `${hours} ${get('HOUR2')}`, rest && `${rest} ${get('MIN')}`]
    .filter(Boolean)
    .join(' ');
};

/** Replaces spaces and hyphens by non-breaking ones, for example in phone numbers. */
export const preventLineBreaks = (text: string) =>
  text.replaceAll(' ', '\u00a0').replaceAll('-', '-\u2060');

/**
 * Replaces non-breaking spaces by normal ones. Some texts have so many that lines on small screens
 * would break inside of words.
 */
export const allowLineBreaks = (text: string) => text.split(/\s+/).join(' ');

// Screen readers read 123 as "one hundred and twenty-three". These functions make them read single
// digits.

export const splitTextFoVoiceOver = (value: number | string | null | undefined, suffix = '') =>
  value ? [...String(value)].join(typeof value === 'number' ? ' ' : ',') + suffix : '';

/**
 * Separates the digits of numbers, except for dates and times. Accepts missing texts, as the server
 * may omit them.
 */
export const handleAccesability = (text: string | null | undefined) =>
  String(text ?? '').replace(/\d{4}-\d\d-\d\d|\b\d\d-\d\d-\d{4}\b|\d+(:\d\d)+|\d+/g, (number) =>
    /\D/.test(number) ? number : [...number].join(','),
  );

/** Translates the names of the predefined groups of booking issues. */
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
