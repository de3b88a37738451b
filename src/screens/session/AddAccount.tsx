import { useEffect, useEffectEvent } from 'react';
import { Config } from '@/core/config';
import { CrashReporter } from '@/core/crashReporter';
import { Router } from '@/core/router';
import { auth } from '@/store/auth';
import { useActions } from '@/store/kit/useStore';
import { user } from '@/store/user';
import { SignInForm } from './SignInForm';

type Props = {
  /** The name of an account that was signed out and is wanted back. */
  email?: string;
};

/** Signs in to a further account. The one that is signed in stays on the device. */
export function AddAccount({ email }: Props) {
  const { getUsers, addUser } = useActions(user);
  const { reset } = useActions(auth);
  const start = useEffectEvent(() => {
    if (Config.MULTI_USER === 'true') getUsers();
  });
  useEffect(() => {
    start();
    // Whoever goes back while a sign-in is under way stays who they are.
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
