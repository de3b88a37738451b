import { useRef, useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { PressArea } from '@/components/basics/PressArea';
import type { FieldHandle } from '@/components/forms/TextInput';
import { useEscapeKey } from '@/components/overlays/keys';
import { useJustOpened } from '@/components/overlays/doubleTaps';
import { Config } from '@/core/config';
import { CrashReporter } from '@/core/crashReporter';
import { type LanguageOption } from '@/core/languageOptions';
import { Router } from '@/core/router';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { useActions, useStore } from '@/store/kit/useStore';
import { slice as user } from '@/store/user/slice';
import type { StoredUser } from '@/store/user/records';
import { AccountList } from './AccountList';
import { FormButton, FormField, FormFrame } from './FormFrame';
import { LanguageRow } from './LanguageRow';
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
    // The spinner blocks presses, but not the return key.
    if (loading) return;
    const field = missingField(email, password);
    setMissing(field);
    if (field) return (field === 'email' ? emailField : passwordField).current?.focus();
    // Keyboards add a space after a suggestion.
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
          <FormField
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
            // Covers the empty field: a press opens the list of accounts instead of the keyboard.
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
        <FormField
          onRef={(field) => void (passwordField.current = field)}
          label={get('PASSWORD')}
          // The open list covers this field.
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

/** The list of accounts, over the form. */
function OpenList({ onClose, children }: { onClose: () => void; children: ReactNode }) {
  useEscapeKey(onClose);
  // The second tap of a double tap would choose the first account.
  const wasJustOpened = useJustOpened();
  return <View style={[styles.list, wasJustOpened && { pointerEvents: 'none' }]}>{children}</View>;
}

const LIST_HEIGHT = moderateScale(320);

const styles = StyleSheet.create({
  // Renders the open list in front of the buttons below.
  fields: { zIndex: 1, gap: 14 },
  // Android can't scroll the part of a list that is outside of its parent: extend the parent.
  raised: { paddingBottom: LIST_HEIGHT, marginBottom: -LIST_HEIGHT, pointerEvents: 'box-none' },
  // The end of the open list could cover half of a button: hide the buttons.
  covered: { opacity: 0, pointerEvents: 'none' },
  list: {
    position: 'absolute',
    zIndex: 1,
    top: 0,
    left: 0,
    right: 0,
    maxHeight: LIST_HEIGHT,
    borderRadius: 16,
    backgroundColor: theme.colors.white,
    boxShadow: '0 8px 24px rgba(0, 0, 0, 0.25)',
  },
});
