/*
 * Runs sample orders through questionsFor and checks three things in turn: which questions are
 * shown, what answersOf stores for the answers, and which booking type typeAfter picks. The
 * helpers build on one another: ask makes the questions, shown lists the visible fields, and
 * answer fills in values. The contract and the sample objects are shared, so changing one of them
 * can affect several expectations.
 */
import '@/core/testing/app';
import { readContract } from './contract';
import { answersOf, questionsFor, typeAfter, type Answer } from './questions';

const contract = readContract({ encourage_phone_enabled: true, exceed_travel_time_enabled: true });
const few = {
  physical: true,
  gender: true,
  count: true,
  language: true,
  specific_translator: true,
};
/**
 * Together with the shortages above, this makes a physical order show every question. The country
 * question depends on countries_required being 1, not on the selected countries, which only supply
 * its wording.
 */
const wishes = {
  language: { language: 'Somaliska' },
  gender: 'female',
  specificTranslators: [{ name: 'Samira' }],
  translatorLevels: [{ code: 'court' }],
  selectedCountries: [{ name: 'Kenya' }],
  countries_required: 1,
};
const ask = (type: 'phone' | 'physical', rawData?: object, translator_shortages?: object) =>
  questionsFor({
    booking: { type },
    rawData,
    contract,
    validationResponse: { translator_shortages },
  });
/**
 * Hidden questions drop out but the order is kept, so the expected lists also fix the order in
 * which the questions come.
 */
const shown = (...order: Parameters<typeof ask>) =>
  ask(...order).flatMap(({ field, isShow }) => (isShow ? field : []));

test.each<[string, Parameters<typeof ask>, string[]]>([
  ['nothing without the form’s own words', ['physical', undefined, few], []],
  ['nothing of an order that is easily met', ['phone', { language: wishes.language }], []],
  [
    'everything of a demanding one that few can do',
    ['physical', wishes, few],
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
  ['no levels that weren’t asked for', ['phone', { language: wishes.language }, few], ['language']],
])('asks %s', (_what, order, fields) => expect(shown(...order)).toEqual(fields));

/**
 * A field that is left out of the answers gets the value undefined, the same as a question nobody
 * has answered.
 */
const answer = (answers: Record<string, Answer>) =>
  ask('physical', wishes, few).map((question) => ({ ...question, value: answers[question.field] }));
const kurdish = { id: 40, name: 'Kurdiska', language: 'Kurdiska' };

test('other languages go by their ids, and only when they would do', () => {
  const yes = answersOf(answer({ language: true }), [kurdish]);
  expect(yes.alternative_languages).toEqual([40]);
  expect(yes.booking_specific_preference).toMatchObject({ was_asked_alternative_language: true });
  expect(yes.booking_specific_preference).not.toHaveProperty('language');
  const no = answersOf(answer({ language: false, was_asked_country: false }), [kurdish]);
  expect(no.alternative_languages).toEqual([]);
  expect(no.booking_specific_preference).toMatchObject({
    language: false,
    country: false,
    was_asked_country: 0,
  });
});

// In the last row nothing is answered: the phone agreed by contract is enough to add the fallback,
// and the type stays physical.
test.each<[Record<string, Answer>, boolean, object]>([
  [{ physical: false }, false, { type: 'physical' }],
  [{ physical: true }, false, { type: 'phone' }],
  [
    { encourage_phone: 'accept_phone_but_prefer_physical' },
    false,
    { type: 'physical', fallback_type: 'phone' },
  ],
  [{}, true, { type: 'physical', fallback_type: 'phone' }],
])('after %j, with a phone agreed by contract: %s, it is %j', (answers, isAgreed, type) =>
  expect(typeAfter(answer(answers), 'physical', isAgreed)).toEqual(type),
);
