/*
 * Shows how far an app update has been installed, then closes itself and restarts the app.
 * Progress and completion arrive as events on the event bus: the first kind moves the ring, the
 * second changes the message and starts two timers in a row. Those timers deliberately outlive the
 * screen, since the restart comes after the screen has been closed.
 */
import { LinearGradient } from 'expo-linear-gradient';
import { useEffect, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import Svg, { Circle } from 'react-native-svg';
import { hasUnsentInput, LightBoxModal, Text } from '@/components';
import { CrashReporter } from '@/core/crashReporter';
import { EventBus } from '@/core/eventBus';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { restartApp } from '@/platform/updates';

/**
 * Doesn't restart the app if the user has unsent input: the update is then applied at the next
 * start.
 */
const restartUnlessTyping = () => {
  if (!hasUnsentInput()) void restartApp();
};

export function CodePushProgress() {
  const { width, height } = useWindowDimensions();
  const [progress, setProgress] = useState(0);
  const [isInstalled, setInstalled] = useState(false);

  useEffect(() => {
    CrashReporter.logScreen();
    // The message stays for one second before the screen closes, and the restart is tried a second
    // later, so about two seconds after the event. Unsent input is checked only at that last
    // moment, which includes anything typed in between.
    const onInstalled = () => {
      setInstalled(true);
      setTimeout(() => {
        Router.close('codePushProgress');
        setTimeout(restartUnlessTyping, 1000);
      }, 1000);
    };
    const subscriptions = [
      EventBus.on('codePushProgress', setProgress),
      EventBus.on('didCodePushUpdteInstalled', onInstalled),
    ];
    // Only the event listeners are removed here. Clearing the timers too would cancel the restart,
    // because closing the screen can unmount this component before the second timer ends.
    return () => subscriptions.forEach((unsubscribe) => unsubscribe());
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

const THICKNESS = 6;
const BORDER = 2;

/**
 * Progress is a fraction from 0 to 1. The dash is as long as the whole circle, and the offset
 * hides the part still to come: at 0.25, three quarters of the length are hidden. The rotation by
 * -90 degrees moves the start from three o'clock to the top.
 */
function ProgressRing({ progress, size }: { progress: number; size: number }) {
  const center = size / 2;
  const radius = center - BORDER - THICKNESS / 2;
  const length = 2 * Math.PI * radius;
  const percent = Math.round(progress * 100);
  return (
    <View role="progressbar" aria-valuenow={percent} aria-valuemin={0} aria-valuemax={100}>
      <Svg width={size} height={size}>
        <Circle
          cx={center}
          cy={center}
          r={center - BORDER / 2}
          stroke={theme.colors.white}
          strokeWidth={BORDER}
          fill="none"
        />
        <Circle
          cx={center}
          cy={center}
          r={radius}
          stroke={theme.colors.white}
          strokeWidth={THICKNESS}
          strokeDasharray={length}
          strokeDashoffset={length * (1 - progress)}
          transform={`rotate(-90 ${center} ${center})`}
          fill="none"
        />
      </Svg>
      <View style={styles.inside}>
        <Text fontSize={size / 7} style={styles.percent}>
          {percent}%
        </Text>
      </View>
    </View>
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
  inside: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
  percent: { fontFamily: theme.fonts.light, color: theme.colors.white },
});
