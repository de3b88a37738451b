/*
 * Offers up to three tabs for reaching the support: an inquiry form, an address with a phone
 * number, and a live chat. The inquiry's state lives in a hook that the outer component calls,
 * because the send button sits outside the form and the form unmounts when another tab opens.
 * Sending passes the inquiry to the contacts store, whose loading flag blocks the scene with a
 * spinner. The chosen topic decides which mailbox receives the message.
 */
import { useRef, useState } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';
import {
  ChoiceField,
  chooseOne,
  centeredContent,
  createForm,
  Field,
  fieldStyles,
  FormBody,
  Icon,
  PressArea,
  RequiredMark,
  SceneFrame,
  Spinner,
  StrongButton,
  Text,
  TextInput,
  useDraft,
  useField,
  ViewTabs,
  type FieldHandle,
} from '@/components';
import { preventLineBreaks } from '@/core/appHelpers';
import { Config } from '@/core/config';
import { CrashReporter } from '@/core/crashReporter';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { contacts } from '@/store/contacts';
import { useActions, useStore } from '@/store/kit';
import { LiveChat } from './LiveChat';

/**
 * The id of the default topic. It applies until the user picks another one, and again after a
 * change of language.
 */
const GENERAL = 2;

/** The topics, with their ids on the server and the mailboxes for each. */
const topics = [
  { id: GENERAL, key: 'CUSTOMER_INTERPRETER_MATTER', mailbox: Config.GENERAL_EMAIL! },
  { id: 0, key: 'ENQUIRY', mailbox: Config.NEW_CUSTOMER_EMAIL! },
  { id: 1, key: 'FINANCE_ISSUES', mailbox: Config.FINANCE_EMAIL! },
];

/**
 * Customers and all other users have different numbers. The form's note and the address tab both
 * take theirs from here.
 */
const useSupportPhone = () =>
  useStore((state) => state.user.isCustomer) ? Config.CUSTOMER_CONTACT : Config.TRANSLATOR_CONTACT;

/** The ways to contact the support: a form, address and phone number, and a chat. */
export function ContactForm() {
  // The form appears only if the setting is exactly 'true'; otherwise the address is the first
  // tab.
  const hasForm = Config.CONTACT_FORM === 'true';
  const tabs = ['CONTACT_FORM', 'ADDRESS', 'LIVECHAT'];
  const firstTab = hasForm ? 0 : 1;
  // Counts in the full list: 0 is the form, 1 the address and 2 the chat, whether the form is
  // offered or not.
  const [tab, setTab] = useState(firstTab);
  const inquiry = useInquiry();
  const isSending = useStore((state) => state.contacts.loading);
  // `index` counts the visible tabs, so the hidden ones are added back. Without the form,
  // `firstTab` is 1, and a press on the second visible tab gives 1 + 1 = 2, the chat.
  const show = (index: number) => {
    CrashReporter.logScreenWithAction(`Open Contact Tab: ${index + firstTab}`);
    setTab(index + firstTab);
  };
  // The reverse step: the names are cut and the position is lowered by the same `firstTab`, so
  // both must change together.
  const tabBar = <ViewTabs names={tabs.slice(firstTab)} shown={tab - firstTab} onShow={show} />;
  // The chat stands outside `FormBody` and therefore places the tab bar itself; the other two tabs
  // hand it to the form's body.
  return (
    <SceneFrame isSending={isSending}>
      {tab === 2 ? (
        <>
          {tabBar}
          <LiveChat hideHeaderBar />
        </>
      ) : (
        <FormBody
          style={tab === 0 ? styles.page : styles.address}
          tabs={tabBar}
          buttons={
            tab === 0 && (
              <StrongButton
                noMargin
                title={get('SEND')}
                isReady={inquiry.isComplete}
                onPress={inquiry.submit}
              />
            )
          }
        >
          {tab === 0 ? <InquiryForm {...inquiry} /> : <Address />}
        </FormBody>
      )}
      <Spinner visible={isSending} />
    </SceneFrame>
  );
}

/** The inquiry's fields. They are kept while another tab is open. */
function useInquiry() {
  const language = useStore((state) => state.user.language);
  // The topic is stored with the language in which it was picked, so that the two can be compared
  // later.
  const { form } = useDraft('contact', () =>
    createForm({ subject: '', message: '', selectedTopic: { id: GENERAL, language } }),
  );
  const { subject, message, selectedTopic } = useField(form, (fields) => fields);
  // The default applies again when the language changes.
  const topicId = selectedTopic.language === language ? selectedTopic.id : GENERAL;
  // The stored choice isn't erased by a change of language. Topic 1 picked in 'sv' becomes the
  // default in 'en', and is 1 again after a return to 'sv', unless another topic was picked
  // meanwhile. An unknown id ends at the first topic.
  const topic = topics.find(({ id }) => id === topicId) ?? topics[0];
  // Turns true when an incomplete inquiry is submitted. Until then, empty fields aren't marked as
  // missing.
  const [wasTried, setTried] = useState(false);
  // Spaces alone don't count as text. The trimming serves this check only, and the message is sent
  // as it was typed.
  const isComplete = !!subject.trim() && !!message.trim();
  const me = useStore((state) => state.user.userDetails);
  const { send } = useActions(contacts);
  // Runs in a fixed order: close the keyboard, mark missing fields, then send. Sending also needs
  // the user's details, as the name and email come from them.
  const submit = () => {
    // The first press closes the keyboard, so that the user sees the whole form before sending.
    if (Keyboard.isVisible()) return Keyboard.dismiss();
    setTried(!isComplete);
    if (!isComplete || !me) return;
    CrashReporter.logScreenWithAction('Submit Contact');
    const { name, email } = me;
    // The callback empties the two texts and leaves the topic as it was. `wasTried` is false by
    // then, because a complete inquiry has just reset it, so the emptied fields aren't marked as
    // missing.
    send(
      { name: name ?? '', email: email ?? '', subject, message, recipients: topic.mailbox },
      () => form.set({ subject: '', message: '' }),
    );
  };
  return {
    subject,
    message,
    setFields: form.set,
    topic,
    setTopic: (id: number) => form.set({ selectedTopic: { id, language } }),
    wasTried,
    isComplete,
    submit,
  };
}

function InquiryForm({
  subject,
  message,
  setFields,
  topic,
  setTopic,
  wasTried,
}: ReturnType<typeof useInquiry>) {
  const phone = useSupportPhone();
  const subjectField = useRef<FieldHandle>(null);
  const messageField = useRef<FieldHandle>(null);
  // Worked out on each render, so the mark disappears as soon as the user types something other
  // than spaces.
  const lacksSubject = wasTried && !subject.trim();
  const lacksMessage = wasTried && !message.trim();

  // The names are translated at the moment of the press and so match the current language.
  // `choice` may be missing when the dialog ends without a selection, and the topic then stays.
  const chooseTopic = () => {
    const choices = topics.map(({ id, key }) => ({ id, name: get(key) }));
    const current = choices.find(({ id }) => id === topic.id);
    chooseOne(choices, current, (choice) => choice && setTopic(choice.id));
  };

  // Each field's surrounding area passes a press on to its input, so a tap on the icon or the
  // padding also starts typing. The phone number is kept on one line where there is one.
  return (
    <>
      <View style={styles.note}>
        <Text style={styles.noteTitle}>{`${get('NOTE')}:`}</Text>
        <Text style={styles.noteText}>
          {get('CALL_US', { phone: phone && preventLineBreaks(phone) })}
        </Text>
      </View>
      <ChoiceField isRequired value={get(topic.key)} onPress={chooseTopic} />
      <Field isRequired isMissing={lacksSubject}>
        <PressArea
          onPress={() => subjectField.current?.focus()}
          style={[fieldStyles.pressed, lacksSubject && fieldStyles.wrong]}
        >
          <Icon name="md-call" size={22} color={theme.colors.primary} />
          <View style={styles.field}>
            <TextInput
              {...borderless}
              label={get('SUBJECT')}
              value={subject}
              onChangeText={(text) => setFields({ subject: text })}
              onRef={(field) => void (subjectField.current = field)}
              inputStyle={styles.input}
            />
          </View>
          <RequiredMark />
        </PressArea>
      </Field>
      <Field isRequired isMissing={lacksMessage}>
        <PressArea
          onPress={() => messageField.current?.focus()}
          style={[fieldStyles.pressed, styles.message, lacksMessage && fieldStyles.wrong]}
        >
          <Icon name="ios-create" size={22} color={theme.colors.primary} />
          <View style={styles.field}>
            <TextInput
              {...borderless}
              multiline
              label={get('MESSAGE')}
              value={message}
              onChangeText={(text) => setFields({ message: text })}
              onRef={(field) => void (messageField.current = field)}
              inputStyle={[styles.input, styles.messageInput]}
            />
          </View>
          <RequiredMark />
        </PressArea>
      </Field>
    </>
  );
}

/** Removes the field's own border, as the surrounding `PressArea` has one. */
const borderless = {
  type: 'placeholder',
  backgroundColor: 'transparent',
  borderColor: 'transparent',
  customStyle: { marginTop: 0 },
} as const;

/**
 * The heading and the phone number both depend on whether the user is a customer, so they always
 * belong to the same group.
 */
function Address() {
  const isCustomer = useStore((state) => state.user.isCustomer);
  const phone = useSupportPhone();
  return (
    <>
      <Icon name="location-outline" size={32} color={theme.colors.primary} />
      <Text fontSize={16} style={styles.postal}>
        {Config.POSTAL_ADDRESS}
      </Text>
      <View style={styles.call}>
        <Text style={styles.noteTitle}>
          {`${get(isCustomer ? 'CUSTOMER_SUPPORT' : 'TRANSLATOR_CONTACT')}:`}
        </Text>
        <Text selectable style={styles.noteText}>
          {phone}
        </Text>
      </View>
    </>
  );
}

const { colors, fonts, textColor } = theme;

/**
 * `flexGrow` lets the address fill the height left over, so that it can be centred there, while
 * the form's page starts at the top.
 */
const styles = StyleSheet.create({
  page: { ...centeredContent, padding: 16, gap: 14 },
  note: { gap: 6, padding: 14, borderRadius: 14, backgroundColor: colors.lightGrey },
  noteTitle: { textAlign: 'center', color: colors.dusky, fontFamily: fonts.bold },
  noteText: { textAlign: 'center', color: textColor.dark },
  field: { flex: 1 },
  input: { minHeight: 32, padding: 0, color: colors.dusky },
  message: { alignItems: 'flex-start', paddingVertical: 14 },
  messageInput: { height: 150 },
  address: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', padding: 24, gap: 20 },
  postal: { textAlign: 'center', color: colors.dusky },
  call: { gap: 4 },
});
