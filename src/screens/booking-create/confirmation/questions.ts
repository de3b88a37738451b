/*
 * Decides which concessions to ask the customer for, and turns the answers into order data.
 * questionsFor builds the list from the order, the contract and the shortages found by validation;
 * the caller then fills in each value. From that answered list, answersOf derives the stored
 * preferences and the accepted languages, while typeAfter derives the booking type and its
 * fallback. Both find questions by their field names, so a renamed field must be changed there
 * too.
 */
import type { BookingOrder, OrderValidation } from '@/store/bookings/forms';
import { getInfo } from '@/core/appHelpers';
import { AppStore } from '@/core/appStore';
import { get } from '@/i18n';
import type { Language } from '@/store/languages/service';
import type { UserState } from '@/store/user/face';
import { levelTitle } from '../parts/options';
import type { ReadContract } from './contract';

export type Answer = boolean | 'accept_phone_but_prefer_physical';

/** What the customer would settle for, should nobody fit. */
export type Question = {
  /** By these the back-end knows that it was asked, and the answer. */
  key: string;
  /**
   * The name under which the answer itself is stored, whereas the key normally stores whether the
   * question was asked.
   */
  field: string;
  question: string;
  /**
   * Hidden questions stay in the list, so that answersOf can record them as not asked.
   */
  isShow: boolean;
  /**
   * Undefined until there is an answer, which differs from false: only false is a refusal.
   */
  value?: Answer;
  options: { title: string; value: Answer }[];
};

/**
 * Shared by the option that offers this answer and by typeAfter, which looks for it to set the
 * fallback.
 */
const ONLY_IF_NEEDED = 'accept_phone_but_prefer_physical';

const namesOf = (entries: { name?: string }[] = []) => entries.map(({ name }) => name).join(', ');

/** A title as it stands among other words: only German leaves it its capital. */
const midSentence = (key: string) => {
  const isGerman = (AppStore.getState().user as UserState).language === 'ger';
  return isGerman ? get(key) : get(key).toLowerCase();
};

type Order = {
  booking: Pick<BookingOrder, 'type'>;
  rawData?: Record<string, any>;
  validationResponse: OrderValidation;
  contract: ReadContract;
};

export const questionsFor = ({
  booking,
  rawData,
  validationResponse,
  contract,
}: Order): Question[] => {
  // Without the raw form data there is nothing to word the questions with. The empty list also
  // leaves answersOf with an empty preference and no languages.
  if (!getInfo('BOOKING_SPECIFIC_PREFERENCE') || !rawData) return [];
  const { language, gender, specificTranslators = [], translatorLevels = [] } = rawData;
  const { selectedCountries, countries_required } = rawData;
  // A response without shortages counts as none, which hides the questions that depend on one.
  const shortages = validationResponse.translator_shortages ?? {};
  const isPhysical = booking.type === 'physical';
  const yes = { title: get('YES'), value: true };
  const no = { title: get('NO'), value: false };
  // The const assertion keeps the value a literal type; widened to string it would not fit Answer.
  const phoneIfNeeded = {
    title: get('BSP_ACCEPT_PHONE_BUT_PREFER_PHYSICAL'),
    value: ONLY_IF_NEEDED,
  } as const;
  // Any gender other than female is worded as male, including a missing one, but then the gender
  // question is hidden.
  const [selected, suggested] = gender === 'female' ? ['FEMALE', 'MALE'] : ['MALE', 'FEMALE'];
  const levels = translatorLevels.map(levelTitle);

  // The position in this list is the order in which the questions are presented to callers.
  return [
    {
      key: 'was_asked_encourage_phone',
      field: 'encourage_phone',
      question: get('BSP_ACCEPT_CHANGE_TO_PHONE_BOOKING_FOR_ENVIRONMENTAL'),
      isShow: isPhysical && contract.isPhoneEncouraged,
      options: [yes, no, phoneIfNeeded],
    },
    {
      key: 'was_asked_physical',
      field: 'physical',
      question: get('BSP_CHANGE_TO_BOOKING_TYPE', { type: midSentence('TELEPHONE') }),
      isShow: isPhysical && !!shortages.physical && !contract.isPhoneAgreed,
      options: [{ ...yes, title: get('YES_TO_PHONE') }, no, phoneIfNeeded],
    },
    {
      key: 'was_asked_specific_translator',
      field: 'specific_translator',
      question: get('BSP_ACCEPT_OTHER_NON_SPECIFIED_INTERPRETER', {
        selected: namesOf(specificTranslators),
      }),
      isShow: specificTranslators.length > 0,
      options: [yes, no],
    },
    {
      key: 'was_asked_gender',
      field: 'gender',
      question: get('BSP_ACCEPT_OTHER_GENDER', {
        selected: midSentence(selected),
        suggested: midSentence(suggested),
      }),
      isShow: !!gender && !!shortages.gender,
      options: [yes, no],
    },
    {
      key: 'was_asked_alternative_language',
      field: 'language',
      question: get('BSP_ACCEPT_OTHER_LANGUAGES', { selected: language?.language }),
      isShow: !!shortages.count && !!shortages.language,
      options: [yes, no],
    },
    {
      key: 'was_asked_translator_level',
      field: 'translator_level',
      question: get('BSP_ACCEPT_OTHER_INTERPRETER_LEVELS', { selected: levels.join(', ') }),
      // Nobody gives up levels that they never asked for.
      isShow: !!shortages.specific_translator && levels.length > 0,
      options: [yes, no],
    },
    {
      key: 'was_asked_travel_time',
      field: 'travel_time',
      question: get('BSP_ACCEPT_TO_EXTEND_TRAVEL_TIME'),
      isShow: isPhysical && !!shortages.count && contract.canTravelFurther,
      options: [yes, no],
    },
    {
      // These two are the other way round, and the back-end reads them so.
      key: 'country',
      field: 'was_asked_country',
      question: get('ACCEPT_OTHER_COUNTRIES', { selected: namesOf(selectedCountries) }),
      isShow: Number(countries_required) === 1,
      options: [yes, no],
    },
  ];
};

/** The answers, as an order holds them. */
export const answersOf = (
  questions: Question[],
  languages: Language[],
): Required<Pick<BookingOrder, 'booking_specific_preference' | 'alternative_languages'>> => {
  const preference: Record<string, unknown> = {};
  // Only an explicit yes counts, so an unanswered language question adds no languages.
  const takesOthers = questions.some(({ field, value }) => field === 'language' && value === true);
  for (const { key, field, isShow, value } of questions) {
    if (key === 'country') {
      // Here the answer goes under the key and the asked flag becomes a number: a refusal gives
      // false and 0, a yes gives true and 1.
      preference.country = value ?? false;
      preference.was_asked_country = value === false ? 0 : 1;
      continue;
    }
    // Written for hidden questions too, as false. If Kurdish with id 40 is accepted, this sets
    // was_asked_alternative_language to true, the language answer is left out, and
    // alternative_languages becomes [40].
    preference[key] = isShow;
    // Which languages it may be is said by their ids.
    if (field !== 'language' || !takesOthers) preference[field] = value;
  }
  // Languages that were selected before the customer answered no are dropped here.
  return {
    booking_specific_preference: preference,
    alternative_languages: takesOthers ? languages.map(({ id }) => id) : [],
  };
};

/** What comes of the answers for the way to meet. */
export const typeAfter = (
  questions: Question[],
  type: BookingOrder['type'],
  isPhoneAgreed: boolean,
): Pick<BookingOrder, 'type' | 'fallback_type'> => {
  // Unanswered questions put undefined in this list, which is harmless because only true and the
  // phone-if-needed answer are looked for.
  const answers = questions.flatMap(({ field, value }) =>
    field === 'encourage_phone' || field === 'physical' ? value : [],
  );
  // A yes to either question switches a physical booking to phone. Preferring physical keeps the
  // type and adds phone as the fallback; a phone agreed by contract adds that fallback whatever
  // the answers are.
  return {
    type: answers.includes(true) ? 'phone' : type,
    ...((answers.includes(ONLY_IF_NEEDED) || isPhoneAgreed) && { fallback_type: 'phone' }),
  };
};
