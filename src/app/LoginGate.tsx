import { useState } from 'react';
import { isOpenedByLink } from '@/platform/links';
import { Login } from '@/screens/session/Login';
import { storedSession } from '@/screens/session/storedSession';
import { lazyPart } from './lazyPart';

const LazyLogin = lazyPart('login');

/**
 * The login screen. If a stored session or a link will open another screen right away, shows a
 * spinner until the main screens are loaded.
 */
export function LoginGate() {
  const [isPassedThrough] = useState(() => storedSession.isExpected() || isOpenedByLink());
  return isPassedThrough ? <LazyLogin /> : <Login />;
}
