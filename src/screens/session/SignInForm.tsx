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
  /** Shown between the buttons and the language setting. */
  children?: ReactNode;
};

/** The form to sign in, and to add an account. */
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
    // Trim the user name: keyboards add a space after a suggestion.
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
            // Covers the empty field, so that a press opens the list of accounts and not the
            // keyboard.
            <PressArea
              style={StyleSheet.absoluteFill}
              accessibilityLabel={get('CHANGE_USER')}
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
          // Close the list of accounts, which covers this field.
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

function OpenList({ onClose, children }: { onClose: () => void; children: ReactNode }) {
  useEscapeKey(onClose);
  // Ignore the second tap of a double tap: it would choose the first account.
  const wasJustOpened = useJustOpened();
  return <View style={[styles.list, wasJustOpened && { pointerEvents: 'none' }]}>{children}</View>;
}

const LIST_HEIGHT = moderateScale(320);

const styles = StyleSheet.create({
  // Raises the fields above the buttons: the open list of accounts extends over them.
  fields: { zIndex: 1, gap: 14 },
  // On Android, a list can't be scrolled outside of its parent: extend the parent to the height of
  // the open list of accounts.
  raised: { paddingBottom: LIST_HEIGHT, marginBottom: -LIST_HEIGHT, pointerEvents: 'box-none' },
  // Hides the buttons under the open list: otherwise, it could cover only half of a button.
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
