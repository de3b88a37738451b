import { getInfo } from '@/core/config';
import { languageById } from '@/core/languageById';
import { get } from '@/i18n';
import { readContract } from '@/store/bookings/contract';
import type { BookingOrder } from '@/store/bookings/forms';
import { knownLevels, levelTitle } from '../parts/levels';
import { emptyOrder, type Answer, type OrderFields } from '../parts/order';
import type { ConfirmationProps } from './confirmationForm';

/** Asks whether the customer accepts an alternative, such as a phone call or another language. */
export type Question = {
  /** The field of the request that says whether the question was shown. */
  key: string;
  /** The field of the request that contains the answer. */
  field: string;
  question: string;
  isShow: boolean;
  options: { title: string; value: Answer }[];
};

const ONLY_IF_NEEDED = 'accept_phone_but_prefer_physical';

const namesOf = (entries: { name?: string }[] = []) => entries.map(({ name }) => name).join(', ');

/**
 * Returns all questions for the booking type, including those that aren't shown: the request says
 * which of them the customer has seen.
 */
export const questionsFor = (
  { booking, validationResponse }: Pick<ConfirmationProps, 'booking' | 'validationResponse'>,
  { specificTranslators, selectedCountries }: OrderFields = emptyOrder,
): Question[] => {
  const { type, gender, translator_levels = [], specific_translators = [] } = booking;
  const isMeeting = type !== 'convey' && type !== 'text_translation';
  if (!getInfo('BOOKING_SPECIFIC_PREFERENCE') || !isMeeting) return [];
  const contract = readContract(validationResponse.booking_field);
  const shortages = validationResponse.translator_shortages ?? {};
  const isPhysical = type === 'physical';
  const levelNames = knownLevels(translator_levels.map(Number)).map(levelTitle).join(', ');

  const yes = { title: get('YES'), value: true };
  const no = { title: get('NO'), value: false };
  const phoneIfNeeded = {
    title: get('BSP_ACCEPT_PHONE_BUT_PREFER_PHYSICAL'),
    value: ONLY_IF_NEEDED,
  } as const;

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
      question: get('BSP_CHANGE_TO_BOOKING_TYPE', { type: 'phone' }),
      isShow: isPhysical && !!shortages.physical && !contract.isPhoneAgreed,
      options: [{ ...yes, title: get('YES_TO_PHONE') }, no, phoneIfNeeded],
    },
    {
      key: 'was_asked_specific_translator',
      field: 'specific_translator',
      question: get('BSP_ACCEPT_OTHER_NON_SPECIFIED_INTERPRETER', {
        selected: namesOf(specificTranslators),
      }),
      isShow: specific_translators.length > 0,
      options: [yes, no],
    },
    {
      key: 'was_asked_gender',
      field: 'gender',
      question: get('BSP_ACCEPT_OTHER_GENDER', {
        selected: get(gender === 'female' ? 'FEMALE' : 'MALE'),
        suggested: get(gender === 'female' ? 'MALE' : 'FEMALE'),
      }),
      isShow: !!gender && !!shortages.gender,
      options: [yes, no],
    },
    {
      key: 'was_asked_alternative_language',
      field: 'language',
      question: get('BSP_ACCEPT_OTHER_LANGUAGES', {
        selected: languageById(booking.from_language_id).language,
      }),
      isShow: !!shortages.count && !!shortages.language,
      options: [yes, no],
    },
    {
      key: 'was_asked_translator_level',
      field: 'translator_level',
      question: get('BSP_ACCEPT_OTHER_INTERPRETER_LEVELS', {
        // Ask about "interpreter levels" in general until the levels and their names have loaded.
        selected: levelNames || get('INTERPRETER_LEVELS'),
      }),
      isShow: !!shortages.specific_translator && translator_levels.length > 0,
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
      // `answersOf` converts the answer to this question to the format that the server expects.
      key: 'country',
      field: 'was_asked_country',
      question: get('ACCEPT_OTHER_COUNTRIES', { selected: namesOf(selectedCountries) }),
      isShow: Number(booking.countries_required) === 1,
      options: [yes, no],
    },
  ];
};

export const acceptsOtherLanguages = ({ answers }: Pick<OrderFields, 'answers'>) =>
  answers.was_asked_alternative_language === true;

export const answersOf = (
  questions: Question[],
  fields: Pick<OrderFields, 'answers' | 'selectedRelatedLanguages'>,
): Required<Pick<BookingOrder, 'booking_specific_preference' | 'alternative_languages'>> => {
  const { answers, selectedRelatedLanguages } = fields;
  const acceptsOthers = acceptsOtherLanguages(fields);
  const preference: Record<string, unknown> = {};
  for (const { key, field, isShow } of questions) {
    const answer = answers[key];
    if (key === 'country') {
      preference.country = answer ?? false;
      preference.was_asked_country = answer === false ? 0 : 1;
    } else {
      preference[key] = isShow;
      // If the customer accepts other languages, `alternative_languages` lists them: don't send the
      // "yes".
      if (field !== 'language' || !acceptsOthers) preference[field] = answer;
    }
  }
  return {
    booking_specific_preference: preference,
    alternative_languages: acceptsOthers ? selectedRelatedLanguages.map(({ id }) => id) : [],
  };
};

/**
 * Returns the type of the order: "phone" if the customer chose a call instead of the meeting. If
 * they or their contract only accept a call when needed, "phone" is the `fallback_type`.
 */
export const resolveBookingType = (
  { answers }: Pick<OrderFields, 'answers'>,
  type: BookingOrder['type'],
  isPhoneAgreed: boolean,
): Pick<BookingOrder, 'type' | 'fallback_type'> => {
  const phoneAnswers = [answers.was_asked_encourage_phone, answers.was_asked_physical];
  const isFallback = phoneAnswers.includes(ONLY_IF_NEEDED) || isPhoneAgreed;
  return {
    type: phoneAnswers.includes(true) ? 'phone' : type,
    ...(isFallback && { fallback_type: 'phone' }),
  };
};
