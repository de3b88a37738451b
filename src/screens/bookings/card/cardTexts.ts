import { shallowEqual, useSelector } from 'react-redux';
import { AppStore, type RootState } from '@/core/appStore';
import { Config } from '@/core/config';
import { BookingStatus, BookingType } from '@/core/constants';
import { dayjs, type Dayjs } from '@/core/dates';
import { languageById } from '@/core/languageById';
import { get } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import { BookingRules } from '@/store/bookings/rules';
import { isEmployed } from '@/store/user/employment';

// Some records from the server lack most fields: their texts are shorter or empty.

const { toBePlanned, planned, offered, declined, lateCancelledCustomer } = BookingStatus;

/** The start of a meeting, or the deadline of a message or translation. */
export function dueMoment({ due }: Booking): Dayjs | undefined {
  const moment = dayjs(due ?? null, 'YYYY-MM-DD HH:mm:ss');
  return moment.isValid() ? moment : undefined;
}

/** The duration in minutes. Always 0 for translations, which only have a deadline. */
export const durationOf = ({ type, duration }: Booking) =>
  type === BookingType.textTranslations ? 0 : (duration ?? 0);

export function dueText(booking: Booking): string {
  const moment = dueMoment(booking);
  const isThisYear = moment?.isSame(dayjs(), 'year');
  return moment?.format(isThisYear ? 'DD MMM HH:mm' : 'DD MMM YYYY HH:mm') ?? '';
}

/**
 * Some statuses have a special name for customers or interpreters. Returns its text key, or
 * `undefined`.
 */
function statusKey({ status_id, type }: Booking, isPlannedAssigned: boolean): string | undefined {
  const { isCustomer, isTranslator } = AppStore.getState().user;
  if (isTranslator && status_id === lateCancelledCustomer) return 'CANCELLED';
  if (isTranslator && status_id === offered) return 'PENDING';
  if (!isCustomer) return undefined;
  if (status_id === toBePlanned || status_id === offered) return 'PENDING';
  if (status_id === planned) return isPlannedAssigned ? 'ASSIGNED' : 'PENDING';
  const isDeclinedText = type === BookingType.textTranslations && status_id === declined;
  return isPlannedAssigned && isDeclinedText ? 'STARTED' : undefined;
}

export const statusText = (booking: Booking, { isPlannedAssigned = true } = {}): string =>
  get(statusKey(booking, isPlannedAssigned) ?? booking.status?.code?.toUpperCase() ?? '');

/** The type of the booking. For meetings on another platform, the platform's name, such as "Zoom". */
export function typeText({ type, video_booking }: Booking): string {
  const provider = type === BookingType.videoSkype && video_booking?.provider;
  const platform = provider && get(provider === 'other' ? 'OTHER_BOOKING' : provider.toUpperCase());
  return platform || (type ? BookingRules.bookingType(type) : '');
}

const areLanguagesLoaded = () => AppStore.getState().languages.allLanguages.length > 0;

/** PELMARAPP shows the names in the app's list of languages, other brands those in the booking. */
const languageName = (id: unknown, recordName?: string | null): string => {
  const isFromList = Config.ENV === 'PELMARAPP' && areLanguagesLoaded();
  return (isFromList ? languageById(id).language : recordName) ?? '';
};

/**
 * The name of a language in the user's language. Until the list of languages is loaded, the name in
 * the booking.
 */
export const translatedLanguageName = (id: unknown, recordName?: string | null): string => {
  const { id: found, language } = languageById(id);
  if (found !== undefined) return language;
  return recordName || (areLanguagesLoaded() ? language : '');
};

/** The booked language and its accepted alternatives, such as "Arabic or Dari, Pashto". */
export function languageText(booking: Booking): string {
  const others = (areLanguagesLoaded() && booking.alternative_languages) || [];
  const name = languageName(booking.from_language_id, booking.language_name);
  if (others.length === 0) return name;
  const otherNames = others.map(({ language_id }) => languageById(language_id).language);
  return `${name} ${get('OR_SMALL')} ${otherNames.join(', ')}`;
}

export function translationTexts({ type, text_translation: text }: Booking) {
  if (type !== BookingType.textTranslations || !text) return undefined;
  return {
    from: languageName(text.from_language_id, text.from_language),
    to: languageName(text.to_language_id, text.to_language),
  };
}

export const shorten = (text: string | null | undefined, length: number): string => {
  if (!text || text === 'undefined') return '';
  return text.length > length ? `${text.slice(0, length)}....` : text;
};

/**
 * Re-renders a card when the user, the language or the month changes. Its texts and rules read them
 * directly, for example to allow reports only in the month of the booking.
 */
export const useCardDependencies = () =>
  useSelector(
    ({ user, languages }: RootState) => ({
      language: user.language,
      isCustomer: user.isCustomer,
      isTranslator: user.isTranslator,
      userId: user.userDetails?.id,
      isEmployed: isEmployed(user),
      allLanguages: languages.allLanguages,
      month: dayjs().format('YYYY-MM'),
    }),
    shallowEqual,
  );
