import { StyleSheet, View } from 'react-native';
import {
  CheckMark,
  createForm,
  FormButtons,
  FormScene,
  PressArea,
  RadioMark,
  Section,
  Text,
  TextField,
  useDraft,
  useField,
} from '@/components';
import { CrashReporter } from '@/core/crashReporter';
import { dateText } from '@/core/dates';
import { toList } from '@/core/serverValues';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { useActions, useStore } from '@/store/kit';
import { user } from '@/store/user';
import type { Answer, Question, Survey as SurveyRecord } from '@/store/user/records';

export function Survey({ survey }: { survey: SurveyRecord }) {
  const { userId, isSending } = useStore(({ user: { userDetails, loading } }) => ({
    userId: userDetails!.id,
    isSending: loading,
  }));
  const { sendSurvey } = useActions(user);
  const { form } = useDraft(`survey ${survey.id}`, () => createForm({ answers: [] as Answer[] }));
  const answers = useField(form, (fields) => fields.answers);
  const answer = (question: Question, value: Answer['answer']) => {
    const newAnswer = { user_id: userId, question_id: question.id, answer: value };
    const isFirst = !answers.some((each) => each.question_id === question.id);
    form.set({
      answers: isFirst
        ? [...answers, newAnswer]
        : answers.map((each) => (each.question_id === question.id ? newAnswer : each)),
    });
  };
  const submit = () => {
    CrashReporter.logScreenWithAction('Submit Survey');
    sendSurvey({ suvey_id: survey.id, user_id: userId, response: answers });
  };
  return (
    <FormScene
      isSending={isSending}
      footer={<FormButtons title="SEND_RESPONSE" onPress={submit} />}
    >
      <View style={styles.about}>
        <Text style={styles.gray}>
          {`${get('DEADLINE')}: ${dateText(survey.end_date, 'YYYY-MM-DD')}`}
        </Text>
        <Text tag="h2" role="heading" style={styles.heading}>
          {get('PLS_ANSWER_QUESTIONS')}
        </Text>
      </View>
      {toList(survey.survey_question).map((question) => (
        <Section key={question.id} title={question.title}>
          <Control
            question={question}
            value={answers.find((each) => each.question_id === question.id)?.answer}
            onAnswer={(value) => answer(question, value)}
          />
        </Section>
      ))}
    </FormScene>
  );
}

type ControlProps = {
  question: Question;
  value: Answer['answer'] | undefined;
  onAnswer: (value: Answer['answer']) => void;
};

const Control = ({ question, value, onAnswer }: ControlProps) => {
  const { question_type: type, title, option_name: options } = question;
  if (type === 'textarea')
    return (
      <TextField
        label={title}
        placeholderText=" "
        value={typeof value === 'string' ? value : ''}
        onChangeText={onAnswer}
      />
    );
  if (type !== 'radio' && type !== 'checkbox') return null;
  const selected = Array.isArray(value) ? value : [];
  const toggleOption = (option: string) => {
    if (type === 'radio') onAnswer(option);
    else if (selected.includes(option)) onAnswer(selected.filter((each) => each !== option));
    else onAnswer([...selected, option]);
  };
  return (
    <View role={type === 'radio' ? 'radiogroup' : 'group'} aria-label={title} style={styles.rows}>
      {toList(options).map((option, index) => {
        const isChosen = type === 'radio' ? value === option : selected.includes(option);
        return (
          <PressArea
            // Use the index as the key: two options can have the same text.
            key={index}
            role={type}
            aria-checked={isChosen}
            accessibilityLabel={option}
            onPress={() => toggleOption(option)}
            style={[styles.option, isChosen && styles.chosen]}
          >
            {type === 'radio' ? (
              <RadioMark isSelected={isChosen} />
            ) : (
              <CheckMark isChecked={isChosen} />
            )}
            <Text style={styles.optionText}>{option}</Text>
          </PressArea>
        );
      })}
    </View>
  );
};

const { colors, fonts, borderColors } = theme;

const styles = StyleSheet.create({
  gray: { color: colors.darkGray },
  about: { gap: 6, paddingVertical: 6 },
  heading: { color: colors.dusky, fontFamily: fonts.bold },
  rows: { overflow: 'hidden', borderRadius: 10, backgroundColor: colors.white },
  option: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 48,
    paddingHorizontal: 14,
    paddingVertical: 8,
    gap: 12,
    borderBottomWidth: 1,
    borderColor: borderColors.light,
  },
  chosen: { backgroundColor: colors.lightPrimary },
  optionText: { flex: 1, color: colors.dusky },
});
