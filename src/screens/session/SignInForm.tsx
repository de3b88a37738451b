import { useRef, useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon } from '@/components/basics/Icon';
import { PressArea } from '@/components/basics/PressArea';
import { Text } from '@/components/basics/Text';
import type { FieldHandle } from '@/components/forms/TextInput';
import { useEscapeKey } from '@/components/overlays/keys';
import { useJustOpened } from '@/components/overlays/doubleTaps';
import { Config } from '@/core/config';
import { CrashReporter } from '@/core/crashReporter';
import { getLanguages, type LanguageOption } from '@/core/languageOptions';
import { Router } from '@/core/router';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { useActions, useStore } from '@/store/kit/useStore';
import { slice as user } from '@/store/user/slice';
import type { StoredUser } from '@/store/user/records';
import { AccountList } from './AccountList';
import { Field, FormButton, FormFrame } from './FormFrame';
import { SinglePicker } from './lazyParts';
import { missingField, offeredLanguage, signInName } from './signInRules';

type Props = {
  initialEmail?: string;
  onSubmit: (request: { email: string; password: string }) => void;
  onCancel?: () => void;
  /** Content between the buttons and the language setting. */
  children?: ReactNode;
};

/** The form for signing in and for adding an account. It keeps the entered text after a failure. */
export function SignInForm({ initialEmail = '', onSubmit, onCancel, children }: Props) {
  const { loading, users, currentLanguage } = useStore((state) => ({
    loading: state.auth.loading,
    users: state.user.users,
    currentLanguage: state.user.language,
  }));
  const { removeUser, setPreferredLanguage } = useActions(user);
  const accounts = Config.MULTI_USER === 'false' ? [] : users;
  const [email, setEmail] = useState(initialEmail);
  const [password, setPassword] = useState('');
  const [missing, setMissing] = useState<ReturnType<typeof missingField>>();
  const [isListOpen, setListOpen] = useState(false);
  const [isRemoving, setRemoving] = useState(false);
  const [chosenLanguage, setLanguage] = useState<LanguageOption>();
  const language = chosenLanguage ?? offeredLanguage(currentLanguage);
  const showsList = isListOpen && accounts.length > 0;
  const emailField = useRef<FieldHandle>(undefined);
  const passwordField = useRef<FieldHandle>(undefined);

  const changeEmail = (text: string) => {
    setEmail(text);
    setListOpen(!text);
    setMissing(undefined);
  };

  const submit = () => {
    // Ignore the return key during a sign-in: the spinner only blocks presses.
    if (loading) return;
    const field = missingField(email, password);
    setMissing(field);
    if (field) return (field === 'email' ? emailField : passwordField).current?.focus();
    // Remove the space that keyboards add after a suggestion.
    onSubmit({ email: email.trim(), password });
    if (language) setPreferredLanguage(language.value);
  };

  const chooseAccount = (account: StoredUser) => {
    changeEmail(signInName(account));
    passwordField.current?.focus();
  };

  return (
    <FormFrame heading={get('LOGIN')} loading={loading} onPressOutside={() => setListOpen(false)}>
      <View style={[styles.fields, showsList && styles.raised]}>
        <View>
          <Field
            onRef={(field) => void (emailField.current = field)}
            label={get('USERNAME_OR_EMAIL')}
            value={email}
            onChangeText={changeEmail}
            isMissing={missing === 'email'}
            keyboardType="email-address"
            autoComplete="username"
            textContentType="username"
            returnKeyType="next"
            onSubmitEditing={() => passwordField.current?.focus()}
          />
          {accounts.length > 0 && !email && (
            // While the user name is empty, this press area covers its field: a press opens the
            // list of accounts instead of the keyboard.
            <PressArea
              style={StyleSheet.absoluteFill}
              accessibilityLabel={get('USERNAME_OR_EMAIL')}
              aria-expanded={isListOpen}
              onPress={() => setListOpen(true)}
            />
          )}
        </View>
        {showsList && (
          <OpenList onClose={() => setListOpen(false)}>
            <AccountList
              accounts={accounts}
              isRemoving={isRemoving}
              onChangeRemoving={setRemoving}
              onChoose={chooseAccount}
              onAdd={() => {
                setListOpen(false);
                emailField.current?.focus();
              }}
              onRemove={removeUser}
            />
          </OpenList>
        )}
        <Field
          onRef={(field) => void (passwordField.current = field)}
          label={get('PASSWORD')}
          // The list covers this field: close it when the focus moves here with the Tab key.
          onFocus={() => setListOpen(false)}
          value={password}
          onChangeText={(text) => {
            setPassword(text);
            setMissing(undefined);
          }}
          isMissing={missing === 'password'}
          secureTextEntry
          autoComplete="current-password"
          textContentType="password"
          returnKeyType="go"
          onSubmitEditing={submit}
        />
      </View>
      <View style={showsList && styles.covered}>
        <FormButton title={get('LOGIN')} onPress={submit} />
      </View>
      {onCancel && (
        <View style={showsList && styles.covered}>
          <FormButton kind="other" title={get('CANCEL')} onPress={onCancel} />
        </View>
      )}
      <FormButton
        kind="link"
        title={get('FORGOT_PASSWORD')}
        onPress={() => {
          CrashReporter.logScreenWithAction('Open Forgot Password');
          Router.open('forgotpassword');
        }}
      />
      {children}
      {language && (
        <LanguageRow
          language={language}
          onChange={(chosen) => {
            setPreferredLanguage(chosen.value);
            setLanguage(chosen);
          }}
        />
      )}
    </FormFrame>
  );
}

/** The list of accounts, over the form. It directly follows the user name in the focus order. */
function OpenList({ onClose, children }: { onClose: () => void; children: ReactNode }) {
  useEscapeKey(onClose);
  // Ignore the second tap of a double tap: it would choose the first account.
  const wasJustOpened = useJustOpened();
  return <View style={[styles.list, wasJustOpened && { pointerEvents: 'none' }]}>{children}</View>;
}

const { colors, fonts } = theme;
const listHeight = moderateScale(320);

type LanguageRowProps = { language: LanguageOption; onChange: (language: LanguageOption) => void };

function LanguageRow({ language, onChange }: LanguageRowProps) {
  const [isOpen, setOpen] = useState<boolean>();
  return (
    <>
      <PressArea
        style={styles.row}
        onPress={() => setOpen(true)}
        accessibilityLabel={`${get('SELECT_LANGUAGE')}, ${language.label}`}
      >
        <Icon name="language" size={22} color={colors.white} />
        <Text style={[styles.text, styles.title]}>{get('SELECT_LANGUAGE')}</Text>
        <Text style={[styles.text, styles.chosen]}>{language.label}</Text>
        <Icon name="chevron-down" size={18} color={colors.white} />
      </PressArea>
      {isOpen !== undefined && (
        <SinglePicker
          visible={isOpen}
          title={get('LANGUAGE')}
          options={getLanguages()}
          initialValue={language}
          fullHeight={false}
          color={colors.primary}
          animationType="fade"
          callbackSelectedValue={(chosen: LanguageOption) => {
            setOpen(false);
            onChange(chosen);
          }}
          callbackCancel={() => setOpen(false)}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  // Renders the open list in front of the buttons that follow the fields.
  fields: { zIndex: 1, gap: 14 },
  // Extends the parent over the whole list: Android can't scroll the part of a list that is outside
  // of its parent.
  raised: { paddingBottom: listHeight, marginBottom: -listHeight, pointerEvents: 'box-none' },
  // Hides the buttons while the list is open. Otherwise the end of the list could cover half of a
  // button.
  covered: { opacity: 0, pointerEvents: 'none' },
  list: {
    position: 'absolute',
    zIndex: 1,
    top: 0,
    left: 0,
    right: 0,
    maxHeight: listHeight,
    borderRadius: 16,
    backgroundColor: colors.white,
    boxShadow: '0 8px 24px rgba(0, 0, 0, 0.25)',
  },
  row: { flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: 48, paddingHorizontal: 8 },
  text: { color: colors.white },
  title: { flex: 1, fontFamily: fonts.regular },
  chosen: { fontFamily: fonts.bold },
});
