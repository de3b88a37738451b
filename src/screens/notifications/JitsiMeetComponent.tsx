import { useEffect, useRef, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import { Button, useBackKey } from '@/components';
import { CrashReporter } from '@/core/crashReporter';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { Meeting } from '@/platform/meeting';
import { showMessageDelayed } from '@/store/kit';

type Props = {
  jitsiUrl?: string;
  user?: string | null;
  email?: string | null;
  isCustomer?: boolean;
  isTranslator?: boolean;
};

/** The meeting of a video booking. Leaving the screen in any way ends the call. */
export function JitsiMeetComponent({
  jitsiUrl = '',
  user,
  email,
  isCustomer,
  isTranslator,
}: Props) {
  const [isJoined, setIsJoined] = useState(false);
  const isOver = useRef(false);
  useEffect(() => CrashReporter.logScreen(), []);

  const close = () => {
    if (isOver.current) return;
    isOver.current = true;
    // Go to the list of bookings. The app's first screen would restore the session again.
    if (isCustomer) Router.reset('customerMyBooking');
    else Router.reset(isTranslator ? 'translatorMyBooking' : 'root');
  };
  const fail = () => {
    if (isOver.current) return;
    close();
    showMessageDelayed('warning', get('NETWORK_ERROR'));
  };
  useBackKey(close);

  return (
    <SafeAreaView style={styles.page}>
      <Meeting
        url={jitsiUrl}
        displayName={user ?? ''}
        email={email ?? ''}
        onJoined={() => setIsJoined(true)}
        onEnded={close}
        onFailed={fail}
      />
      {/* The meeting has its own button to leave, but only after it has loaded. */}
      {!isJoined && (
        <View style={styles.waiting}>
          <ActivityIndicator color={theme.colors.white} aria-label={get('LOADING')} />
          <Button round noMargin outline color="white" title={get('CANCEL')} onPress={close} />
        </View>
      )}
    </SafeAreaView>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: theme.colors.black },
  waiting: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    padding: 16,
    gap: 24,
  },
});
