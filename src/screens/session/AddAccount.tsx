import { useEffect, useEffectEvent } from 'react';
import { Config } from '@/core/config';
import { CrashReporter } from '@/core/crashReporter';
import { Router } from '@/core/router';
import { auth } from '@/store/auth';
import { useActions } from '@/store/kit/useStore';
import { user } from '@/store/user';
import { SignInForm } from './SignInForm';

type Props = {
  /** The user name of an account to sign in to again. */
  email?: string;
};

/** Signs in to another account. The current one stays signed in on the device. */
export function AddAccount({ email }: Props) {
  const { getUsers, addUser } = useActions(user);
  const { reset } = useActions(auth);
  const start = useEffectEvent(() => {
    if (Config.MULTI_USER === 'true') getUsers();
  });
  useEffect(() => {
    start();
    // Cancel a running sign-in, so that a user who leaves stays in their current account.
    return () => void reset();
  }, [reset]);

  return (
    <SignInForm
      initialEmail={email}
      onSubmit={(request) => {
        CrashReporter.logScreenWithAction('Submit to Activate account');
        addUser(request);
      }}
      onCancel={Router.pop}
    />
  );
}
