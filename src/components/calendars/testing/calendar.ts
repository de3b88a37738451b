import { act } from '@testing-library/react-native';
import { CalendarEventType } from '@/core/constants';
import { store } from '@/store';
import type { CalendarEntries } from '../entries';

const { booking, historic, unavilableTime, avilableTime } = CalendarEventType;

export const setLanguage = (payload: string) =>
  act(() => store.dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload }));

/** Each test starts on 10 June 2026, in English. */
export const setUpCalendar = () => {
  beforeEach(async () => {
    jest.useFakeTimers({ now: new Date('2026-06-10T11:00:00') });
    await setLanguage('en');
  });
  afterEach(() => jest.useRealTimers());
};

export const entriesOn = (day: string) => ({
  booking: {
    eventType: booking,
    event: { id: 501, due: `${day} 14:30:00`, duration: 90, language_name: 'Arabic' },
  },
  historic: {
    eventType: historic,
    event: { id: 502, due: `${day} 09:00:00`, duration: 60, language_name: 'Somali' },
  },
  unavailable: { eventType: unavilableTime, event: { id: 7, date: `${day} 10:00:00-23:59:00` } },
  available: {
    eventType: avilableTime,
    event: {
      id: 8,
      available_from: `${day} 08:00:00`,
      available_until: `${day} 17:00:00`,
      translator_available_booking_types: ['phone', 'text_translation'],
    },
  },
});

/** One entry of each type, without texts and times. */
export const incompleteEntries: CalendarEntries = {
  '2026-06-10': Object.values(CalendarEventType).map((eventType) => ({
    eventType,
    event: {
      id: 1,
      date: null,
      due: null,
      available_from: null,
      translator_available_booking_types: null,
    },
  })),
};

/**
 * An empty calendar that records which days a view reads. Reading the whole calendar throws an
 * error.
 */
export const trackReadDays = () => {
  const readDays = new Set<string>();
  const events = new Proxy({} as CalendarEntries, {
    get: (_target, day: string) => void readDays.add(day),
    ownKeys: () => {
      throw new Error('The view read the whole calendar');
    },
  });
  return { events, readDays };
};
