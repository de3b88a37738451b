/*
 * Asks for an e-mail address and requests a new password for it through the auth store. The
 * button, the error mark and the request all depend on the same trimmed address, while the field
 * keeps the text as typed. The back key and the login link leave the screen the same way.
 */
import { useState } from 'react';
import { useBackKey } from '@/components/overlays/keys';
import { isEmailAddress } from '@/core/emailAddress';
import { get } from '@/i18n';
import { auth } from '@/store/auth';
import { leavePasswordScreen } from '@/store/auth/passwords';
import { useModule } from '@/store/kit';
import { FormButton, FormField, FormFrame } from './FormFrame';

export function ForgotPassword() {
  const { loading, forgotPassword } = useModule(auth);
  const [email, setEmail] = useState('');
  useBackKey(leavePasswordScreen);
  // Trim the address: keyboards add a space after a suggestion.
  const address = email.trim();
  const isValid = isEmailAddress(address);
  // Holds back the error mark until the first attempt, so that a half-typed address isn't marked.
  const [wasSubmitted, setSubmitted] = useState(false);
  // The keyboard's send key also calls this, so validity and a running request are checked here
  // too.
  const submit = () => {
    setSubmitted(true);
    if (isValid && !loading) forgotPassword(address);
  };

  return (
    <FormFrame heading={get('FORGOT_PASSWORD')} loading={loading}>
      <FormField
        label={get('EMAIL')}
        value={email}
        onChangeText={setEmail}
        keyboardType="email-address"
        autoComplete="email"
        textContentType="emailAddress"
        returnKeyType="send"
        onSubmitEditing={submit}
        isMissing={wasSubmitted && !isValid}
      />
      <FormButton title={get('SUBMIT_FORGOT_PASSWORD')} isReady={isValid} onPress={submit} />
      <FormButton kind="link" title={get('LOGIN')} onPress={leavePasswordScreen} />
    </FormFrame>
  );
}
