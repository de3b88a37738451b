import { useRef, useState } from 'react';
import type { FieldHandle } from '@/components/forms/TextInput';
import { useBackKey } from '@/components/overlays/keys';
import { CrashReporter } from '@/core/crashReporter';
import { isEmailAddress } from '@/core/emailAddress';
import { get } from '@/i18n';
import { auth } from '@/store/auth';
import { leavePasswordScreen } from '@/store/auth/passwords';
import { showMessage, useModule } from '@/store/kit';
import { FormButton, FormField, FormFrame } from './FormFrame';

type Props = {
  /** The token of the mailed link. Without it, the form can't be sent. */
  token?: string;
};

export function ResetPassword({ token }: Props) {
  const { loading, resetPassword } = useModule(auth);
  const [email, setEmail] = useState('');
  const [password, setPassword] = useState('');
  const [confirmation, setConfirmation] = useState('');
  const passwordField = useRef<FieldHandle>(undefined);
  const confirmationField = useRef<FieldHandle>(undefined);
  useBackKey(leavePasswordScreen);
  // Trim the address: keyboards add a space after a suggestion.
  const address = email.trim();
  const hasValidEmail = isEmailAddress(address);
  const isValid = hasValidEmail && !!password && !!confirmation;
  const [wasSubmitted, setSubmitted] = useState(false);

  const submit = () => {
    setSubmitted(true);
    if (!isValid || !token || loading) return;
    CrashReporter.logScreenWithAction('Submit Reset Password');
    if (password !== confirmation)
      return showMessage('warning', get('ERROR_PASSWORD_CONFIRMATION'));
    resetPassword({ email: address, password, password_confirmation: confirmation, token });
  };

  return (
    <FormFrame heading={get('RESET_PASSWORD')} loading={loading}>
      <FormField
        type="stacked"
        label={get('EMAIL')}
        value={email}
        onChangeText={setEmail}
        keyboardType="email-address"
        autoComplete="username"
        textContentType="username"
        returnKeyType="next"
        onSubmitEditing={() => passwordField.current?.focus()}
        isMissing={wasSubmitted && !hasValidEmail}
      />
      <FormField
        type="stacked"
        label={get('PASSWORD')}
        value={password}
        onChangeText={setPassword}
        onRef={(field) => void (passwordField.current = field)}
        secureTextEntry
        autoComplete="new-password"
        textContentType="newPassword"
        returnKeyType="next"
        onSubmitEditing={() => confirmationField.current?.focus()}
        isMissing={wasSubmitted && !password}
      />
      <FormField
        type="stacked"
        label={get('CONFIRM_PASSWORD')}
        value={confirmation}
        onChangeText={setConfirmation}
        onRef={(field) => void (confirmationField.current = field)}
        secureTextEntry
        autoComplete="new-password"
        textContentType="newPassword"
        returnKeyType="send"
        onSubmitEditing={submit}
        isMissing={wasSubmitted && !confirmation}
      />
      <FormButton
        title={get('RESET_PASSWORD')}
        disabled={!token}
        isReady={isValid}
        onPress={submit}
      />
      <FormButton kind="link" title={get('LOGIN')} onPress={leavePasswordScreen} />
    </FormFrame>
  );
}
