import { LinearGradient } from 'expo-linear-gradient';
import { useEffect, useState } from 'react';
import { StyleSheet, useWindowDimensions } from 'react-native';
import { LightBoxModal, Text } from '@/components';
import { CrashReporter } from '@/core/crashReporter';
import { EventBus } from '@/core/eventBus';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { restartApp } from '@/platform/updates';
import { ProgressRing } from './ProgressRing';

/** How far an update of the app has come; the app then starts anew with it. */
export function CodePushProgress() {
  const { width, height } = useWindowDimensions();
  const [progress, setProgress] = useState(0);
  const [isInstalled, setInstalled] = useState(false);

  useEffect(() => {
    CrashReporter.logScreen();
    const onInstalled = () => {
      setInstalled(true);
      setTimeout(() => {
        Router.close('codePushProgress');
        setTimeout(() => void restartApp(), 1000);
      }, 1000);
    };
    EventBus.on('codePushProgress', setProgress);
    EventBus.on('didCodePushUpdteInstalled', onInstalled);
    return () => {
      EventBus.removeListener('codePushProgress', setProgress);
      EventBus.removeListener('didCodePushUpdteInstalled', onInstalled);
    };
  }, []);

  return (
    <LightBoxModal>
      <LinearGradient colors={theme.backgroundLinearColors} style={styles.page}>
        <Text tag="h2" aria-live="polite" style={styles.message}>
          {get(isInstalled ? 'INSTALLED_UPDATES' : 'INSTALLING_UPDATES')}
        </Text>
        <ProgressRing progress={progress} size={Math.min(width, height) * 0.7} />
      </LinearGradient>
    </LightBoxModal>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 32 },
  message: {
    fontFamily: theme.fonts.medium,
    color: theme.colors.white,
    textAlign: 'center',
    paddingHorizontal: 24,
  },
});
