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

const GENERAL = 2;

/** What people write about, by the ids that the agency knows, and the mailbox that answers it. */
const subjects = [
  { id: GENERAL, key: 'CUSTOMER_INTERPRETER_MATTER', mailbox: Config.GENERAL_EMAIL! },
  { id: 0, key: 'ENQUIRY', mailbox: Config.NEW_CUSTOMER_EMAIL! },
  { id: 1, key: 'FINANCE_ISSUES', mailbox: Config.FINANCE_EMAIL! },
];

const usePhone = () =>
  useStore((state) => state.user.isCustomer) ? Config.CUSTOMER_CONTACT : Config.TRANSLATOR_CONTACT;

/** The ways to the agency's support: by a letter, by phone, and by a chat. */
export function ContactForm() {
  const hasForm = Config.CONTACT_FORM === 'true';
  const tabs = ['CONTACT_FORM', 'ADDRESS', 'LIVECHAT'];
  const first = hasForm ? 0 : 1;
  const [tab, setTab] = useState(first);
  const letter = useLetter();
  const isSending = useStore((state) => state.contacts.loading);
  const show = (place: number) => {
    CrashReporter.logScreenWithAction(`Open Contact Tab: ${place + first}`);
    setTab(place + first);
  };
  const views = <ViewTabs names={tabs.slice(first)} shown={tab - first} onShow={show} />;
  return (
    <SceneFrame isSending={isSending}>
      {tab === 2 ? (
        <>
          {views}
          <LiveChat hideHeaderBar />
        </>
      ) : (
        <FormBody
          style={tab === 0 ? styles.page : styles.address}
          tabs={views}
          buttons={
            tab === 0 && (
              <StrongButton
                noMargin
                title={get('SEND')}
                isReady={letter.isComplete}
                onPress={letter.submit}
              />
            )
          }
        >
          {tab === 0 ? <LetterForm {...letter} /> : <Address />}
        </FormBody>
      )}
      <Spinner visible={isSending} />
    </SceneFrame>
  );
}

/** What is written stays while another tab is looked at. */
function useLetter() {
  const language = useStore((state) => state.user.language);
  const { form } = useDraft('contact', () => createForm({ subject: '', message: '' }));
  const { subject, message } = useField(form, (fields) => fields);
  // In another language it is chosen anew.
  const [chosen, setChosen] = useState({ id: GENERAL, language });
  const about = chosen.language === language ? chosen.id : GENERAL;
  const type = subjects.find(({ id }) => id === about) ?? subjects[0];
  const [wasTried, setTried] = useState(false);
  const isComplete = !!subject.trim() && !!message.trim();
  const me = useStore((state) => state.user.userDetails);
  const { send } = useActions(contacts);
  const submit = () => {
    // Whoever presses in the middle of typing may not have read it through.
    if (Keyboard.isVisible()) return Keyboard.dismiss();
    setTried(!isComplete);
    if (!isComplete || !me) return;
    CrashReporter.logScreenWithAction('Submit Contact');
    const { name, email } = me;
    send({ name: name ?? '', email: email ?? '', subject, message, recipients: type.mailbox }, () =>
      form.set({ subject: '', message: '' }),
    );
  };
  return {
    subject,
    message,
    write: form.set,
    type,
    choose: (id: number) => setChosen({ id, language }),
    wasTried,
    isComplete,
    submit,
  };
}

function LetterForm({
  subject,
  message,
  write,
  type,
  choose,
  wasTried,
}: ReturnType<typeof useLetter>) {
  const phone = usePhone();
  const subjectField = useRef<FieldHandle>(null);
  const messageField = useRef<FieldHandle>(null);
  const lacksSubject = wasTried && !subject.trim();
  const lacksMessage = wasTried && !message.trim();

  const chooseType = () => {
    const choices = subjects.map(({ id, key }) => ({ id, name: get(key) }));
    const current = choices.find(({ id }) => id === type.id);
    chooseOne(choices, current, (choice) => choice && choose(choice.id));
  };

  return (
    <>
      <View style={styles.note}>
        <Text style={styles.noteTitle}>{`${get('NOTE')}:`}</Text>
        <Text style={styles.noteText}>
          {get('CALL_US', { phone: phone && preventLineBreaks(phone) })}
        </Text>
      </View>
      <ChoiceField isRequired value={get(type.key)} onPress={chooseType} />
      <Field isRequired isMissing={lacksSubject}>
        <PressArea
          onPress={() => subjectField.current?.focus()}
          style={[fieldStyles.pressed, lacksSubject && fieldStyles.wrong]}
        >
          <Icon name="md-call" size={22} color={theme.colors.primary} />
          <View style={styles.field}>
            <TextInput
              {...bare}
              label={get('SUBJECT')}
              value={subject}
              onChangeText={(text) => write({ subject: text })}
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
              {...bare}
              multiline
              label={get('MESSAGE')}
              value={message}
              onChangeText={(text) => write({ message: text })}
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

/** A field whose frame is drawn around it. */
const bare = {
  type: 'placeholder',
  backgroundColor: 'transparent',
  borderColor: 'transparent',
  customStyle: { marginTop: 0 },
} as const;

function Address() {
  const isCustomer = useStore((state) => state.user.isCustomer);
  const phone = usePhone();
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
