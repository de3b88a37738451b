import { StyleSheet, View } from 'react-native';
import {
  FieldGroup,
  Icon,
  PressArea,
  RadioMark,
  Row,
  Text,
  useField,
  useIsMissing,
  FullWidth,
} from '@/components';
import { Config, getInfo } from '@/core/config';
import { languageById } from '@/core/languageById';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { readContract } from '@/store/bookings/contract';
import type { BookingOrder } from '@/store/bookings/forms';
import { chooseLanguages } from '../parts/choose';
import { knownLevels, levelTitle } from '../parts/levels';
import { emptyOrder, type Answer, type OrderFields, type OrderForm } from '../parts/order';
import type { ConfirmationProps } from './placeOrder';

/** A question to the customer: do they accept an alternative if no interpreter matches? */
export type Question = {
  /**
   * The fields of the request: `key` says whether the question was shown, `field` is the answer.
   */
  key: string;
  field: string;
  question: string;
  isShow: boolean;
  options: { title: string; value: Answer }[];
};

const ONLY_IF_NEEDED = 'accept_phone_but_prefer_physical';

const namesOf = (entries: { name?: string }[] = []) => entries.map(({ name }) => name).join(', ');

type Order = Pick<ConfirmationProps, 'booking' | 'validationResponse'>;

/**
 * All questions for this booking type, including those that aren't shown: the server needs to know
 * which ones the customer has seen.
 */
export const questionsFor = (
  { booking, validationResponse }: Order,
  { specificTranslators, selectedCountries }: OrderFields = emptyOrder,
): Question[] => {
  const { type, gender, translator_levels = [], specific_translators = [] } = booking;
  const isMeeting = type !== 'convey' && type !== 'text_translation';
  if (!getInfo('BOOKING_SPECIFIC_PREFERENCE') || !isMeeting) return [];
  const contract = readContract(validationResponse.booking_field);
  const shortages = validationResponse.translator_shortages ?? {};
  const isPhysical = type === 'physical';
  const yes = { title: get('YES'), value: true };
  const no = { title: get('NO'), value: false };
  const phoneIfNeeded = {
    title: get('BSP_ACCEPT_PHONE_BUT_PREFER_PHYSICAL'),
    value: ONLY_IF_NEEDED,
  } as const;
  const [selected, suggested] = gender === 'female' ? ['FEMALE', 'MALE'] : ['MALE', 'FEMALE'];
  const levels = knownLevels(translator_levels.map(Number)).map(levelTitle);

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
        selected: get(selected),
        suggested: get(suggested),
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
        // The names are unknown if the levels haven't loaded or were removed from the list.
        selected: levels.join(', ') || get('INTERPRETER_LEVELS'),
      }),
      // Only ask about other levels if the customer has selected some.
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
      // The server has swapped the names for this question: `country` says whether it was shown,
      // and `was_asked_country` is the answer.
      key: 'country',
      field: 'was_asked_country',
      question: get('ACCEPT_OTHER_COUNTRIES', { selected: namesOf(selectedCountries) }),
      isShow: Number(booking.countries_required) === 1,
      options: [yes, no],
    },
  ];
};

/** Whether the customer accepts other languages, and has to select them. */
export const acceptsOtherLanguages = ({ answers }: Pick<OrderFields, 'answers'>) =>
  answers.was_asked_alternative_language === true;

/** Converts the customer's answers into fields of the request. */
export const answersOf = (
  questions: Question[],
  fields: Pick<OrderFields, 'answers' | 'selectedRelatedLanguages'>,
): Required<Pick<BookingOrder, 'booking_specific_preference' | 'alternative_languages'>> => {
  const preference: Record<string, unknown> = {};
  const { answers, selectedRelatedLanguages } = fields;
  const acceptsOthers = acceptsOtherLanguages(fields);
  for (const { key, field, isShow } of questions) {
    const value = answers[key];
    if (key === 'country') {
      preference.country = value ?? false;
      preference.was_asked_country = value === false ? 0 : 1;
      continue;
    }
    preference[key] = isShow;
    // If the customer accepts other languages, only send them in `alternative_languages`.
    if (field !== 'language' || !acceptsOthers) preference[field] = value;
  }
  return {
    booking_specific_preference: preference,
    alternative_languages: acceptsOthers ? selectedRelatedLanguages.map(({ id }) => id) : [],
  };
};

/**
 * The booking type after the answers: a phone call can replace a meeting, either right away or as a
 * fallback.
 */
export const resolveBookingType = (
  { answers }: Pick<OrderFields, 'answers'>,
  type: BookingOrder['type'],
  isPhoneAgreed: boolean,
): Pick<BookingOrder, 'type' | 'fallback_type'> => {
  const byPhone = [answers.was_asked_encourage_phone, answers.was_asked_physical];
  return {
    type: byPhone.includes(true) ? 'phone' : type,
    ...((byPhone.includes(ONLY_IF_NEEDED) || isPhoneAgreed) && { fallback_type: 'phone' }),
  };
};

type Props = Pick<ConfirmationProps, 'booking' | 'validationResponse'> & {
  form: OrderForm;
  questions: Question[];
};

/** The questions that the customer has to answer, and notes about the contract and shortages. */
export function Questions({ form, booking, validationResponse, questions }: Props) {
  const shown = questions.filter(({ isShow }) => isShow);
  const { booking_field, translator_shortages } = validationResponse;
  const notes = [
    booking.type === 'physical' &&
      readContract(booking_field).isPhoneAgreed &&
      'CONTRACT_REMINDER_MESSAGE',
    Config.ENV !== 'PELMARAPP' && translator_shortages?.count && 'LIMITED_INTERPRETER_INFO',
  ].filter((note): note is string => !!note);
  if (!questions.length || !(shown.length || notes.length)) return null;
  return (
    <FieldGroup form={form} fields={[...shown.map(({ key }) => key), 'selectedRelatedLanguages']}>
      {notes.map((note) => (
        <View key={note} style={styles.note}>
          <Icon name="information-circle-outline" size={22} color={theme.colors.primary} />
          <Text style={styles.noteText}>{get(note)}</Text>
        </View>
      ))}
      {shown.map((question) => (
        <AskedQuestion key={question.key} form={form} asked={question} />
      ))}
    </FieldGroup>
  );
}

function AskedQuestion({ form, asked }: { form: OrderForm; asked: Question }) {
  const { key, question, options } = asked;
  const given = useField(form, (fields) => fields.answers[key]);
  const isMissing = useIsMissing(form, key);
  return (
    <View role="radiogroup" aria-label={question}>
      <Text tag="h3" style={styles.question}>
        <Text tag="h3" style={styles.star}>
          {'* '}
        </Text>
        {question}
      </Text>
      <View style={styles.answers}>
        {options.map(({ title, value }) => (
          <PressArea
            key={title}
            role="radio"
            aria-checked={given === value}
            accessibilityLabel={title}
            onPress={() => form.set({ answers: { ...form.get().answers, [key]: value } })}
            style={styles.answer}
          >
            <RadioMark isSelected={given === value} />
            <Text tag="h3" style={[styles.answerText, given === value && styles.chosen]}>
              {title}
            </Text>
          </PressArea>
        ))}
      </View>
      {isMissing && (
        <Text role="alert" style={styles.missing}>
          {get('STILL_MISSING')}
        </Text>
      )}
      {asked.field === 'language' && given === true && <OtherLanguages form={form} />}
    </View>
  );
}

function OtherLanguages({ form }: { form: OrderForm }) {
  const languages = useField(form, (fields) => fields.selectedRelatedLanguages);
  return (
    <FullWidth>
      <Row
        isRequired
        isMissing={useIsMissing(form, 'selectedRelatedLanguages')}
        title={get('LANGUAGE')}
        value={languages.map(({ name }) => name).join(', ')}
        onPress={() =>
          chooseLanguages(languages, (chosen) => form.set({ selectedRelatedLanguages: chosen }))
        }
      />
    </FullWidth>
  );
}

const { colors, fonts, textColor } = theme;

const styles = StyleSheet.create({
  note: { flexDirection: 'row', gap: 10 },
  noteText: { flex: 1, color: colors.darkGray },
  question: { color: colors.dusky, fontFamily: fonts.medium },
  star: { color: textColor.danger, fontFamily: fonts.bold },
  // Short answers are shown side by side, longer ones below each other.
  answers: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 36 },
  answer: {
    maxWidth: '100%',
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 44,
    paddingVertical: 4,
    gap: 10,
  },
  answerText: { flexShrink: 1, color: colors.darkGray },
  chosen: { color: colors.dusky, fontFamily: fonts.bold },
  missing: { color: textColor.danger, fontFamily: fonts.medium },
});
