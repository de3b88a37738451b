import { StyleSheet, View } from 'react-native';
import {
  FieldGroup,
  FullWidth,
  Icon,
  PressArea,
  RadioMark,
  Row,
  Text,
  useField,
  useIsMissing,
} from '@/components';
import { Config } from '@/core/config';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { readContract } from '@/store/bookings/contract';
import { chooseLanguages } from '../parts/choose';
import type { OrderForm } from '../parts/order';
import type { ConfirmationProps } from './confirmationForm';
import type { Question } from './customerQuestions';

type Props = Pick<ConfirmationProps, 'booking' | 'validationResponse'> & {
  form: OrderForm;
  questions: Question[];
};

/**
 * The questions that the customer has to answer, with notes about their contract and a shortage of
 * interpreters.
 */
export function Questions({ form, booking, validationResponse, questions }: Props) {
  const shown = questions.filter(({ isShow }) => isShow);
  const { booking_field, translator_shortages } = validationResponse;
  const { isPhoneAgreed } = readContract(booking_field);
  const notes = [
    booking.type === 'physical' && isPhoneAgreed && 'CONTRACT_REMINDER_MESSAGE',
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
        <ShownQuestion key={question.key} form={form} question={question} />
      ))}
    </FieldGroup>
  );
}

function ShownQuestion({ form, question }: { form: OrderForm; question: Question }) {
  const { key, question: text, options } = question;
  const answer = useField(form, (fields) => fields.answers[key]);
  const isMissing = useIsMissing(form, key);
  return (
    <View role="radiogroup" aria-label={text}>
      <Text tag="h3" style={styles.question}>
        <Text tag="h3" style={styles.star}>
          {'* '}
        </Text>
        {text}
      </Text>
      <View style={styles.answers}>
        {options.map(({ title, value }) => (
          <PressArea
            key={title}
            role="radio"
            aria-checked={answer === value}
            accessibilityLabel={title}
            onPress={() => form.set({ answers: { ...form.get().answers, [key]: value } })}
            style={styles.answer}
          >
            <RadioMark isSelected={answer === value} />
            <Text tag="h3" style={[styles.answerText, answer === value && styles.selected]}>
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
      {question.field === 'language' && answer === true && <OtherLanguages form={form} />}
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
  selected: { color: colors.dusky, fontFamily: fonts.bold },
  missing: { color: textColor.danger, fontFamily: fonts.medium },
});
