import { StyleSheet, View } from 'react-native';
import { Icon, PressArea, RadioMark, Text } from '@/components';
import { Config } from '@/core/config';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { Group, Wide } from '../details/Group';
import { useIsMissing } from '../details/form';
import { chooseLanguages } from '../parts/choose';
import { useField } from '../parts/formRecord';
import { Row } from '../parts/Row';
import { readContract } from './contract';
import type { ConfirmationForm, ConfirmationProps } from './fields';
import type { Question as Asked } from './questions';

type Props = { form: ConfirmationForm } & Pick<ConfirmationProps, 'booking' | 'validationResponse'>;

/** What the customer would settle for, should nobody fit. */
export function Questions({ form, booking, validationResponse }: Props) {
  const keys = form
    .get()
    .bookingSpecificQuestions.filter(({ isShow }) => isShow)
    .map(({ key }) => key);
  const { booking_field, translator_shortages } = validationResponse;
  const notes = [
    booking.type === 'physical' &&
      readContract(booking_field).isPhoneAgreed &&
      'CONTRACT_REMINDER_MESSAGE',
    Config.ENV !== 'PELMARAPP' && translator_shortages?.count && 'LIMITED_INTERPRETER_INFO',
  ].filter((note): note is string => !!note);
  if (!form.get().bookingSpecificQuestions.length || !(keys.length || notes.length)) return null;
  return (
    <Group form={form} holds={keys}>
      {notes.map((note) => (
        <View key={note} style={styles.note}>
          <Icon name="information-circle-outline" size={22} color={theme.colors.primary} />
          <Text style={styles.noteText}>{get(note)}</Text>
        </View>
      ))}
      {keys.map((key) => (
        <Question key={key} form={form} name={key} />
      ))}
    </Group>
  );
}

function Question({ form, name }: { form: ConfirmationForm; name: string }) {
  const asked = useField(form, (fields) =>
    fields.bookingSpecificQuestions.find(({ key }) => key === name)!,
  );
  const isMissing = useIsMissing(form, name);
  const answer = (value: Asked['value']) =>
    form.set({
      bookingSpecificQuestions: form
        .get()
        .bookingSpecificQuestions.map((each) => (each.key === name ? { ...each, value } : each)),
    });
  return (
    <View role="radiogroup" aria-label={asked.question}>
      <Text tag="h3" style={styles.question}>
        <Text tag="h3" style={styles.star}>
          {'* '}
        </Text>
        {asked.question}
      </Text>
      <View style={styles.answers}>
        {asked.options.map(({ title, value }) => (
          <PressArea
            key={title}
            role="radio"
            aria-checked={asked.value === value}
            accessibilityLabel={title}
            onPress={() => answer(value)}
            style={styles.answer}
          >
            <RadioMark isSelected={asked.value === value} />
            <Text tag="h3" style={[styles.answerText, asked.value === value && styles.chosen]}>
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
      {asked.field === 'language' && asked.value === true && <OtherLanguages form={form} />}
    </View>
  );
}

function OtherLanguages({ form }: { form: ConfirmationForm }) {
  const languages = useField(form, (fields) => fields.selectedRelatedLanguages);
  return (
    <Wide>
      <Row
        title={get('LANGUAGE')}
        value={languages.map(({ name }) => name).join(', ')}
        onPress={() =>
          chooseLanguages(languages, (chosen) => form.set({ selectedRelatedLanguages: chosen }))
        }
      />
    </Wide>
  );
}

const { colors, fonts } = theme;

const styles = StyleSheet.create({
  note: { flexDirection: 'row', gap: 10 },
  noteText: { flex: 1, color: colors.darkGray },
  question: { color: colors.dusky, fontFamily: fonts.medium },
  star: { color: colors.red, fontFamily: fonts.bold },
  // "Yes" and "No" stand side by side, and longer answers one under the other.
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
  missing: { color: colors.red, fontFamily: fonts.medium },
});
