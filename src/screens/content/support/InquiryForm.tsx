/*
 * Keeps the draft of an inquiry, renders its fields and sends it to the mailbox of its topic.
 * `useInquiry` owns the logic, and its result is passed to `InquiryForm` as props. Each field
 * reads its own value from the shared form object and writes every change back to it, so `submit`
 * can read the current text from there. The topic is stored along with the language in which it
 * was chosen.
 */
import { useRef } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';
import {
  ChoiceField,
  chooseOne,
  createForm,
  Field,
  fieldStyles,
  Icon,
  PressArea,
  RequiredMark,
  Text,
  TextInput,
  useDraft,
  useField,
  useIsMissing,
  type FieldHandle,
} from '@/components';
import { Config } from '@/core/config';
import { CrashReporter } from '@/core/crashReporter';
import { preventLineBreaks } from '@/core/lineBreaks';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { contacts } from '@/store/contacts';
import { useActions, useStore } from '@/store/kit';
import { useSupportPhone } from './useSupportPhone';

/**
 * An id, not a position: the general topic has id 2 but stands at index 0 of `topics`.
 */
const GENERAL = 2;

/** The topics of an inquiry, each with the e-mail address that receives it. */
const topics = [
  { id: GENERAL, key: 'CUSTOMER_INTERPRETER_MATTER', mailbox: Config.GENERAL_EMAIL! },
  { id: 0, key: 'ENQUIRY', mailbox: Config.NEW_CUSTOMER_EMAIL! },
  { id: 1, key: 'FINANCE_ISSUES', mailbox: Config.FINANCE_EMAIL! },
];

/**
 * `language` is stored inside `selectedTopic`, so that a later render can tell whether the topic
 * was chosen in the current language.
 */
const newInquiry = (language: string) =>
  createForm(
    { subject: '', message: '', selectedTopic: { id: GENERAL, language } },
    {
      // Returns the names of the blank fields: a subject of 'My pay' with a message of two spaces
      // gives ['message']. The topic is never missing, because it starts as the general one.
      missingIn: (fields) =>
        (['subject', 'message'] as const).filter((name) => !fields[name].trim()),
    },
  );

type Inquiry = ReturnType<typeof newInquiry>;

/**
 * `InquiryForm` unmounts when the user switches to another tab. Call this hook in its parent, so
 * that the input is kept.
 */
export function useInquiry() {
  const language = useStore((state) => state.user.language);
  // The draft outlives the component: a form that is opened again continues with the text and
  // topic of the unsent inquiry.
  const { form } = useDraft('contact', () => newInquiry(language));
  // A change of language doesn't overwrite the stored topic, it just stops counting. If the user
  // returns to the language in which it was chosen, without choosing again, it applies once more.
  const selectedTopic = useField(form, (fields) => fields.selectedTopic);
  // After a change of language, the general topic is selected again.
  const topicId = selectedTopic.language === language ? selectedTopic.id : GENERAL;
  // An id that matches no topic falls back to the first entry, the general topic, so there is
  // always a mailbox.
  const topic = topics.find(({ id }) => id === topicId) ?? topics[0];
  const isComplete = useField(form, (fields) => !form.missingIn(fields).length);
  const me = useStore((state) => state.user.userDetails);
  const { send } = useActions(contacts);
  const submit = () => {
    // The first press closes the keyboard, so that the user sees the whole form before sending.
    if (Keyboard.isVisible()) return Keyboard.dismiss();
    // Turns the marks on if a field is blank, and off again if both are filled in. This has to
    // come before the return below, or an incomplete form would show no reason for not being sent.
    form.setShowsMissing(!isComplete);
    if (!isComplete || !me) return;
    CrashReporter.logScreenWithAction('Submit Contact');
    const { subject, message } = form.get();
    const sender = { name: me.name ?? '', email: me.email ?? '' };
    // The callback runs after a successful sending, so a failure leaves the text in place. It sets
    // just the two texts, and the topic stays selected for the next inquiry. `markAsSaved` ends
    // the state in which the form counts as unsent input.
    send({ ...sender, subject, message, recipients: topic.mailbox }, () => {
      form.set({ subject: '', message: '' });
      form.markAsSaved();
    });
  };
  // The names are translated when the list is opened, so they follow the current language.
  const chooseTopic = () => {
    const choices = topics.map(({ id, key }) => ({ id, name: get(key) }));
    const current = choices.find(({ id }) => id === topic.id);
    // Without a choice, the topic stays as it was. Otherwise the current language is stored with
    // it, as the topic would be ignored if the two didn't match.
    chooseOne(choices, current, (choice) => {
      if (choice) form.set({ selectedTopic: { id: choice.id, language } });
    });
  };
  return { form, topic, chooseTopic, isComplete, submit };
}

export function InquiryForm({ form, topic, chooseTopic }: ReturnType<typeof useInquiry>) {
  // May be empty, so the line breaks are handled below only if there is a number.
  const phone = useSupportPhone();
  return (
    <>
      <View style={styles.note}>
        <Text style={styles.noteTitle}>{`${get('NOTE')}:`}</Text>
        <Text style={styles.noteText}>
          {get('CALL_US', { phone: phone && preventLineBreaks(phone) })}
        </Text>
      </View>
      <ChoiceField isRequired value={get(topic.key)} onPress={chooseTopic} />
      <InquiryField form={form} name="subject" icon="md-call" />
      <InquiryField form={form} name="message" icon="ios-create" />
    </>
  );
}

type InquiryFieldProps = { form: Inquiry; name: 'subject' | 'message'; icon: string };

/**
 * Serves both inputs. A message gets several lines, a taller box and its own label; a subject
 * stays on one line.
 */
function InquiryField({ form, name, icon }: InquiryFieldProps) {
  // Set through `onRef`, so that a press anywhere in the box, such as on the icon, focuses the
  // input.
  const field = useRef<FieldHandle>(null);
  const isMissing = useIsMissing(form, name);
  const isMessage = name === 'message';
  return (
    <Field isRequired isMissing={isMissing}>
      <PressArea
        onPress={() => field.current?.focus()}
        style={[fieldStyles.pickerBox, isMessage && styles.message, isMissing && fieldStyles.wrong]}
      >
        <Icon name={icon} size={22} color={theme.colors.primary} />
        <View style={styles.field}>
          <TextInput
            type="placeholder"
            // No border: the surrounding `PressArea` has one.
            backgroundColor="transparent"
            borderColor="transparent"
            customStyle={{ marginTop: 0 }}
            multiline={isMessage}
            label={get(isMessage ? 'MESSAGE' : 'SUBJECT')}
            value={useField(form, (fields) => fields[name])}
            onChangeText={(text) => form.set({ [name]: text })}
            onRef={(input) => void (field.current = input)}
            inputStyle={[styles.input, isMessage && styles.messageInput]}
          />
        </View>
        <RequiredMark />
      </PressArea>
    </Field>
  );
}

const { colors, fonts, textColor } = theme;

const styles = StyleSheet.create({
  note: { gap: 6, padding: 14, borderRadius: 14, backgroundColor: colors.lightGrey },
  noteTitle: { textAlign: 'center', color: colors.dusky, fontFamily: fonts.bold },
  noteText: { textAlign: 'center', color: textColor.dark },
  field: { flex: 1 },
  input: { minHeight: 32, padding: 0, color: colors.dusky },
  message: { alignItems: 'flex-start', paddingVertical: 14 },
  messageInput: { height: 150 },
});
