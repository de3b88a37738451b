import '@/store';
import type { BookingOrder } from '@/store/bookings/forms';
import { emptyOrder, type Answer } from '../parts/order';
import { answersOf, questionsFor, resolveBookingType } from './customerQuestions';

const booking_field = { encourage_phone_enabled: true, exceed_travel_time_enabled: true };
const shortages = {
  physical: true,
  gender: true,
  count: true,
  language: true,
  specific_translator: true,
};
const demandingOrder: Partial<BookingOrder> = {
  gender: 'female',
  translator_levels: [2],
  specific_translators: [201],
  countries_required: 1,
};
/**
 * When the customer switches to an immediate order, the form keeps the requested interpreter and
 * dialect. They aren't sent, so the app must not ask about them.
 */
const formValues = {
  ...emptyOrder,
  specificTranslators: [{ id: 201, name: 'Samira' }],
  selectedCountries: [{ id: 'KE', name: 'Kenya' }],
};
const ask = (
  type: BookingOrder['type'],
  order?: Partial<BookingOrder>,
  translator_shortages?: object,
) =>
  questionsFor(
    {
      booking: { type, from_language_id: 66, ...order },
      validationResponse: { translator_shortages, booking_field },
    },
    formValues,
  );
const shown = (...order: Parameters<typeof ask>) =>
  ask(...order).flatMap(({ field, isShow }) => (isShow ? field : []));

test.each<[string, Parameters<typeof ask>, string[]]>([
  ['nothing when they order a message', ['convey', {}, shortages], []],
  ['nothing if there are enough interpreters', ['phone'], []],
  [
    'all questions about a demanding order with few interpreters',
    ['physical', demandingOrder, shortages],
    [
      'encourage_phone',
      'physical',
      'specific_translator',
      'gender',
      'language',
      'translator_level',
      'travel_time',
      'was_asked_country',
    ],
  ],
  [
    'nothing about interpreter levels if none were selected',
    ['phone', {}, shortages],
    ['language'],
  ],
])('asks the customer %s', (_questions, order, fields) => expect(shown(...order)).toEqual(fields));

test('names the alternative booking type and gender in the questions to the customer', () => {
  const texts = ask('physical', demandingOrder, shortages).map(({ question }) => question);
  expect(texts).toContain('Do you agree to change the booking to a phone?');
  expect(texts).toContain('Do you accept Male if Female is not available?');
});

const kurdish = { id: 40, name: 'Kurdiska', language: 'Kurdiska' };

test('sends alternative languages only if the customer accepts them', () => {
  const request = (answers: Record<string, Answer>) =>
    answersOf(ask('physical', demandingOrder, shortages), {
      answers,
      selectedRelatedLanguages: [kurdish],
    });
  const yes = request({ was_asked_alternative_language: true });
  expect(yes.alternative_languages).toEqual([40]);
  expect(yes.booking_specific_preference).toMatchObject({ was_asked_alternative_language: true });
  expect(yes.booking_specific_preference).not.toHaveProperty('language');
  const no = request({ was_asked_alternative_language: false, country: false });
  expect(no.alternative_languages).toEqual([]);
  expect(no.booking_specific_preference).toMatchObject({
    language: false,
    country: false,
    was_asked_country: 0,
  });
});

test.each<[string, Record<string, Answer>, boolean, object]>([
  [
    'keeps a meeting on site if the customer declines a phone call',
    { was_asked_physical: false },
    false,
    { type: 'physical' },
  ],
  [
    'changes a meeting on site to an accepted phone call',
    { was_asked_physical: true },
    false,
    { type: 'phone' },
  ],
  [
    'allows a phone call as a fallback if the customer prefers to meet on site',
    { was_asked_encourage_phone: 'accept_phone_but_prefer_physical' },
    false,
    { type: 'physical', fallback_type: 'phone' },
  ],
  [
    'allows a phone call as a fallback if the contract says so',
    {},
    true,
    { type: 'physical', fallback_type: 'phone' },
  ],
])('%s', (_title, answers, isAgreed, type) =>
  expect(resolveBookingType({ answers }, 'physical', isAgreed)).toEqual(type),
);
