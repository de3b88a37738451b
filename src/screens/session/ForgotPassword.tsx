import { useState } from 'react';
import { useBackKey } from '@/components/overlays/keys';
import { isEmailAddress } from '@/core/emailAddress';
import { get } from '@/i18n';
import { auth } from '@/store/auth';
import { leavePasswordScreen } from '@/store/auth/passwords';
import { useModule } from '@/store/kit';
import { Field } from './Field';
import { FormButton } from './FormButton';
import { FormFrame } from './FormFrame';

/** Has a link mailed with which the password can be set anew. */
export function ForgotPassword() {
  const { loading, forgotPassword } = useModule(auth);
  const [email, setEmail] = useState('');
  useBackKey(leavePasswordScreen);
  // What a phone's keyboard suggests ends in a blank, which nobody sees.
  const address = email.trim();
  const isValid = isEmailAddress(address);
  const submit = () => isValid && !loading && forgotPassword(address);

  return (
    <FormFrame heading={get('FORGOT_PASSWORD')} loading={loading}>
      <Field
        label={get('EMAIL')}
        value={email}
        onChangeText={setEmail}
        keyboardType="email-address"
        autoComplete="email"
        textContentType="emailAddress"
        returnKeyType="send"
        onSubmitEditing={submit}
      />
      <FormButton title={get('SUBMIT_FORGOT_PASSWORD')} disabled={!isValid} onPress={submit} />
      <FormButton kind="link" title={get('LOGIN')} onPress={leavePasswordScreen} />
    </FormFrame>
  );
}
