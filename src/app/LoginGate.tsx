import { useState } from 'react';
import { isOpenedByLink } from '@/platform/links';
import { Login } from '@/screens/session/Login';
import { storedSession } from '@/screens/session/storedSession';
import { lazyPart } from './lazyPart';

const LateLogin = lazyPart('login');

/** The login. Who is signed in or follows a link only passes it, and needs the rest of the app first. */
export function LoginGate() {
  const [isPassed] = useState(() => storedSession.isExpected() || isOpenedByLink());
  return isPassed ? <LateLogin /> : <Login />;
}
