import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet } from 'react-native';
import { Text } from '@/components/basics/Text';
import { Spinner } from '@/components/overlays/Spinner';
import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { openBrowser } from '@/platform/browser';
import { platform } from '@/platform/device';
import { afterPaint } from '@/platform/paint';
import { openLink } from '@/platform/links';
import { slice as app } from '@/store/app/slice';
import { slice as auth } from '@/store/auth/slice';
import { startupStore } from '@/store/startupStore';
import { useActions } from '@/store/kit/useStore';
import { slice as user } from '@/store/user/slice';
import { hasLanguages } from '@/store/user/language';
import { FormButton } from './FormFrame';
import { SignInForm } from './SignInForm';
import { storedSession } from './storedSession';

const userAgent = platform === 'ios' ? 'iOS Device' : 'Android Device';

/** If restoring the session takes longer than this, the sign-in form is shown. */
const TIMEOUT_MS = 2000;

/** The first screen of the app. Users with a stored session don't see the form. */
export function Login() {
  const { onInit: startApp } = useActions(app);
  const { onInit: restoreSession, onLogin } = useActions(auth);
  const { getUsers, preferredLanguage } = useActions(user);
  const [isRestoring, setRestoring] = useState(storedSession.isExpected);

  const start = useEffectEvent(() => {
    if (Config.MULTI_USER === 'true') getUsers();
    if (hasLanguages()) preferredLanguage();
    startApp();
    restoreSession();
  });
  useEffect(() => {
    // Without a stored session, render the login form before starting the app: it then appears
    // sooner.
    if (storedSession.isExpected()) start();
    else afterPaint(() => start());
  }, []);

  useEffect(() => {
    storedSession.forget();
    const timer = setTimeout(() => setRestoring(false), TIMEOUT_MS);
    return () => clearTimeout(timer);
  }, []);
  if (isRestoring) return <Spinner visible />;

  const submit = (request: { email: string; password: string }) => {
    onLogin({ ...request, user_agent: userAgent });
    // The auth saga shows the spinner. Show it here if the saga is still being loaded.
    if (startupStore.isWaiting()) AppStore.dispatch({ type: 'AUTH_SET_LOADING', value: true });
  };

  return (
    <SignInForm onSubmit={submit}>
      {Config.REGISTER === 'true' && (
        <>
          <Text style={styles.or}>{get('OR_CAPITAL')}</Text>
          <FormButton
            kind="link"
            title={get('REGISTER_AS_INTERPRETER')}
            onPress={openRecruitment}
          />
        </>
      )}
    </SignInForm>
  );
}

/** Opens the agency's web page for applications. Brands without one have a form in the app. */
export async function openRecruitment() {
  const url = Config.RECRUITMENT_URL;
  if (!url) return Router.open('translatorRegistration');
  try {
    await openBrowser(url).catch(() => openLink(url));
  } catch (error) {
    showAlert(get('APP_NAME'), (error as Error).message, [{ text: get('OK') }]);
  }
}

const styles = StyleSheet.create({
  or: {
    color: theme.colors.white,
    fontFamily: theme.fonts.regular,
    textAlign: 'center',
  },
});
