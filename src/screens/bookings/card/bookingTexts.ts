import { shallowEqual, useSelector } from 'react-redux';
import { AppStore, type RootState } from '@/core/appStore';
import { Config } from '@/core/config';
import { BookingStatus, BookingType } from '@/core/constants';
import { dayjs, type Dayjs } from '@/core/dates';
import { languageById } from '@/core/sharedHelpers';
import { get } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import { BookingRules } from '@/store/bookings/rules';
import { isEmployed } from '@/store/user/interpreting';

// What a card says of a booking. Damaged records come among good ones: a card then says less.

const { toBePlanned, planned, offered, declined, lateCancelledCustomer } = BookingStatus;

/** When a meeting begins, or by when a message is to be conveyed, as the clock on the wall shows it. */
export function momentOf({ due }: Booking): Dayjs | undefined {
  const moment = dayjs(due ?? null, 'YYYY-MM-DD HH:mm:ss');
  return moment.isValid() ? moment : undefined;
}

/** In minutes. A written translation is due at a moment, whatever length its record names. */
export const lengthOf = ({ type, duration }: Booking) =>
  type === BookingType.textTranslations ? 0 : (duration ?? 0);

/** "05 Mar 14:00"; in another year that as well. */
export function whenText(booking: Booking): string {
  const moment = momentOf(booking);
  const isThisYear = moment?.isSame(dayjs(), 'year');
  return moment?.format(isThisYear ? 'DD MMM HH:mm' : 'DD MMM YYYY HH:mm') ?? '';
}

/** The words for a status that isn't called by its code, for each role. */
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

/** The name of the type; of the meeting's platform where it is held on another one. */
export function typeText({ type, video_booking }: Booking): string {
  const provider = type === BookingType.videoSkype && video_booking?.provider;
  const platform = provider && get(provider === 'other' ? 'OTHER_BOOKING' : provider.toUpperCase());
  return platform || (type ? BookingRules.bookingType(type) : '');
}

const areLanguagesLoaded = () => AppStore.getState().languages.allLanguages.length > 0;

/** In one edition the app's own list names the languages, not the record. */
const languageName = (id: unknown, own?: string | null): string =>
  (Config.ENV === 'PELMARAPP' && areLanguagesLoaded() ? languageById(id).language : own) ?? '';

/** As the app's own list names it, in the user's language; until that is loaded, as the record does. */
export const listedLanguage = (id: unknown, own?: string | null): string => {
  const { id: found, language } = languageById(id);
  return found === undefined ? own || (areLanguagesLoaded() ? language : '') : language;
};

/** "Arabic or Dari, Pashto". */
export function languageText(booking: Booking): string {
  const others = (areLanguagesLoaded() && booking.alternative_languages) || [];
  const name = languageName(booking.from_language_id, booking.language_name);
  if (others.length === 0) return name;
  const otherNames = others.map(({ language_id }) => languageById(language_id).language);
  return `${name} ${get('OR_SMALL')} ${otherNames.join(', ')}`;
}

/** From what, into what: for a text that is translated. */
export function translationTexts({ type, text_translation: text }: Booking) {
  if (type !== BookingType.textTranslations || !text) return undefined;
  return {
    from: languageName(text.from_language_id, text.from_language),
    to: languageName(text.to_language_id, text.to_language),
  };
}

export const shortened = (text: string | null | undefined, length: number): string => {
  if (!text || text === 'undefined') return '';
  return text.length > length ? `${text.slice(0, length)}....` : text;
};

/**
 * Cards look up texts, languages and rules while they draw. Whoever uses this is drawn anew when what
 * those stand on changes, and for nothing else in the store.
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
    }),
    shallowEqual,
  );
