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

export function JitsiMeetComponent({
  jitsiUrl = '',
  user,
  email,
  isCustomer,
  isTranslator,
}: Props) {
  const [isJoined, setJoined] = useState(false);
  const isOver = useRef(false);
  useEffect(() => CrashReporter.logScreen(), []);

  const close = () => {
    if (isOver.current) return;
    isOver.current = true;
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
        onJoined={() => setJoined(true)}
        onEnded={close}
        onFailed={fail}
      />
      {/*
       * Show a Cancel button until the meeting has loaded: only then does it show its own button to
       * leave.
       */}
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
