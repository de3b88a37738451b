/*
 * Checks the translation of form fields into a server request, and the comparison of a form with a
 * request sent earlier. The first group changes single fields of a default order and looks at the
 * resulting request. The second sends an order, then changes the clock or the customer's profile,
 * and expects a match until the customer's own input differs. Both rely on `newOrder` for complete
 * fields, so its defaults affect the results.
 */
import { AppStore } from '@/core/appStore';
import '@/store';
import type { User } from '@/store/user/records';
import { newOrder, withClassification, withKind, type NewOrderFields } from './newOrder';
import { matchesOrder, toOrderRequest } from './orderRequest';

const language = { id: 3, name: 'Arabiska', language: 'Arabiska' };
/**
 * Later fields win, so a test only names what differs from a normal order with a language.
 */
const requestWith = (changes: Partial<NewOrderFields>) =>
  toOrderRequest({ ...newOrder('normal', { language }), ...changes });

describe('toOrderRequest', () => {
  test('sends the start and the end of a booking that ends after midnight', () => {
    const copied = { dueDate: '2030-05-06', startTime: '23:30', endTime: '00:30' };
    const { date, time, startTime, endTime } = requestWith(newOrder('normal', copied));
    expect([date, time]).toEqual(['2030-05-06', '23:30:00']);
    // One hour in milliseconds. If the end were placed on the day of the start, the result would
    // be minus 23 hours.
    expect(Number(endTime) - Number(startTime)).toBe(60 * 60_000);
  });

  test('sends a duration of one hour when an immediate order was changed to a series', () => {
    const planned = newOrder('colleague', { language, dueDate: '2030-05-06' });
    // The planned 60 minutes are now kept in `otherDuration`, and the emergency has a duration of
    // 0. Selecting a series resets the classification and so brings the 60 minutes back.
    const emergency = { ...planned, ...withClassification('emergency', planned) };
    const series = { ...emergency, ...withKind('recurring', emergency) };
    expect(toOrderRequest(series)).toMatchObject({
      is_immediate: false,
      start_on_date: '2030-05-06',
      end_on_date: '2030-05-06',
      duration: 60,
    });
  });

  test('leaves out an alternative time that equals the booking’s own start', () => {
    const times = { start_time: '10:00', end_time: '11:00' };
    const time_slots = ['2030-05-06', '2030-05-07'].map((date) => ({ date, ...times }));
    // `startTime` is written with seconds, unlike the slots, so the comparison can't rely on equal
    // strings.
    const order = { startTime: '10:00:00', time_slots, showSuggestedTimes: true };
    expect(requestWith({ ...order, dueDate: '2030-05-05' }).time_slots).toEqual(time_slots);
    expect(requestWith({ ...order, dueDate: '2030-05-06' }).time_slots).toEqual([time_slots[1]]);
  });

  // Selecting both genders restricts nothing, so it is sent like selecting none. The first column
  // only completes the title of the test.
  test.each<[string, string, ('male' | 'female')[]]>([
    ['no gender if none is selected', '', []],
    ['the selected gender', 'female', ['female']],
    ['no gender if both are selected', '', ['male', 'female']],
  ])('sends an order with %s', (_gender, gender, genders) =>
    expect(requestWith({ preferences: { genders, levelIds: [3] } })).toMatchObject({
      gender,
      translator_levels: [3],
    }),
  );

  test('sends `countries_required` as 0 if no country is selected', () => {
    const countries_required = 1;
    // `newOrder` selects no country, so the 1 from the form must not reach the server.
    expect(requestWith({ countries_required }).countries_required).toBe(0);
    const selectedCountries = [{ id: 'SY', name: 'Syria' }];
    expect(requestWith({ countries_required, selectedCountries })).toMatchObject({
      countries: ['SY'],
      countries_required: 1,
    });
  });
});

describe('matchesOrder', () => {
  test('matches an immediate order with its earlier request despite a different time', () => {
    jest.useFakeTimers({ now: new Date(2030, 4, 6, 13, 53) });
    const times = { dueDate: '2030-05-09', startTime: '10:00', endTime: '11:00' };
    // The classification is set directly, without `withClassification`, so the copied duration of
    // 60 minutes stays in place.
    const fields: NewOrderFields = {
      ...newOrder('colleague', { language, ...times }),
      classification: 'emergency',
    };
    const sent = toOrderRequest(fields);
    jest.setSystemTime(new Date(2030, 4, 6, 13, 58));
    expect(matchesOrder(fields, sent)).toBe(true);
    // The duration is compared for immediate orders, too: 15 differs from the 60 minutes that were
    // sent.
    expect(matchesOrder({ ...fields, duration: 15 }, sent)).toBe(false);
    jest.useRealTimers();
  });

  test('recognises a sent order by its selected interpreter levels, not by the default ones', () => {
    // Replaces the user details in the global store, from which default levels are read whenever a
    // request is built.
    const setDefaultLevels = (translator_levels_setting: number[]) => {
      const userDetails = { id: 101, customer_data: { translator_levels_setting } } as User;
      AppStore.dispatch({ type: 'USER_SET_USER_DETAILS', userDetails });
    };
    setDefaultLevels([2]);
    const fields = newOrder('normal', { language });
    const sent = toOrderRequest(fields);
    setDefaultLevels([2, 3]);
    // `preferences` is still null, so the levels are left out on both sides.
    expect(matchesOrder(fields, sent)).toBe(true);
    const preferences = { genders: [], levelIds: [3] };
    // With preferences set, the levels count again, and the selected ones differ from those sent.
    expect(matchesOrder({ ...fields, preferences }, sent)).toBe(false);
  });
});
