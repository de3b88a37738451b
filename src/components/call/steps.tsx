import { memo, useEffect, useState, type ComponentType, type ReactNode } from 'react';
import {
  Animated,
  Easing,
  StyleSheet,
  useWindowDimensions,
  View,
  type StyleProp,
  type ViewStyle,
} from 'react-native';
import type { SvgProps } from 'react-native-svg';
import { moderateScale } from '@/core/scaling';
import { splitTextFoVoiceOver } from '@/core/screenReaderTexts';
import { theme } from '@/core/theme';
import { get, type TextKey } from '@/i18n';
import { platform } from '@/platform/device';
import { useReducedMotion } from '@/platform/motion';
import { STEPS } from '@/store/languageLine';
import type { Step } from '@/store/languageLine/state';
import { Text } from '../basics/Text';
import {
  ConfirmingBookingPicture,
  FindingInterpreterPicture,
  InitiatingCallPicture,
} from './pictures';

type WaitingStep = Exclude<Step, typeof STEPS.INTERNAL_INTERPRETER>;

type StepTexts = {
  Picture: ComponentType<SvgProps>;
  title: TextKey;
  subtitle: TextKey;
  note?: string;
};

/** The picture and the texts of each step before the call. */
export const steps: Record<WaitingStep, StepTexts> = {
  [STEPS.CONFIRMING_BOOKING]: {
    Picture: ConfirmingBookingPicture,
    title: 'CONFIRM_YOUR_BOOKING',
    subtitle: 'CONFIRM_YOUR_BOOKING_MSG',
  },
  [STEPS.FINDING_INTERPRETER]: {
    Picture: FindingInterpreterPicture,
    title: 'FINDING_INTERPRETER',
    subtitle: 'FINDING_INTERPRETER_MSG',
    note: 'FINDING_INTERPRETER_NOTE',
  },
  [STEPS.INITIATE_LL_CALL]: {
    Picture: InitiatingCallPicture,
    title: 'INITIATING_YOUR_CALL',
    subtitle: 'INITIATING_YOUR_CALL_MSG',
    note: 'INITIATING_YOUR_CALL_NOTE',
  },
};

type Props = { step: WaitingStep; bookingId?: number };

/** Shows the current step before the call starts, such as the search for an interpreter. */
export const StepPanel = ({ step, bookingId }: Props) => {
  const { Picture, title, subtitle } = steps[step];
  return (
    <>
      <Illustration>
        <Picture width={moderateScale(262)} height={moderateScale(205)} />
      </Illustration>
      <View style={styles.texts}>
        <Text role="heading" fontSize={moderateScale(24)} style={styles.title}>
          {`${get(title)}...`}
        </Text>
        <Text fontSize={moderateScale(16)} style={styles.text}>
          {get(subtitle)}
        </Text>
        {!!bookingId && (
          <Text
            aria-label={`Booking ${splitTextFoVoiceOver(bookingId)}`}
            fontSize={moderateScale(16)}
            style={[styles.text, styles.number]}
          >
            {`Booking #${bookingId}`}
          </Text>
        )}
      </View>
      <View style={styles.lines}>
        {Object.keys(steps).map((each) => (
          <ProgressLine key={each} animating={Number(each) === step} />
        ))}
      </View>
    </>
  );
};

/** Hides the picture on low screens, such as phones in landscape, to leave space for the texts. */
export const Illustration = ({ children }: { children: ReactNode }) =>
  useWindowDimensions().height < 500 ? null : children;

type ProgressLineProps = {
  animating: boolean;
  /** Whether the line is as wide as its parent. By default, it is short. */
  isFullWidth?: boolean;
  style?: StyleProp<ViewStyle>;
};

/** A line that fills and empties repeatedly while something is in progress. */
export const ProgressLine = memo(
  function ProgressLine({ animating, isFullWidth, style }: ProgressLineProps) {
    const [progress] = useState(() => new Animated.Value(0));
    const prefersReducedMotion = useReducedMotion();

    useEffect(() => {
      if (!animating) return;
      const animateTo = (toValue: number) =>
        Animated.timing(progress, {
          toValue,
          duration: 800,
          easing: Easing.linear,
          useNativeDriver: platform !== 'web',
        });
      const cycle = Animated.loop(Animated.sequence([animateTo(1), animateTo(0)]));
      if (prefersReducedMotion) progress.setValue(1);
      else cycle.start();
      return () => {
        cycle.stop();
        progress.setValue(0);
      };
    }, [animating, progress, prefersReducedMotion]);

    return (
      <View aria-hidden style={[styles.track, isFullWidth ? styles.edge : styles.short, style]}>
        <Animated.View style={[styles.fill, { transform: [{ scaleX: progress }] }]}>
          <Animated.View style={[styles.fullColor, { opacity: progress }]} />
        </Animated.View>
      </View>
    );
  },
  (before, after) => before.animating === after.animating,
);

/** The colour for an accepted booking and for a connected call. */
export const green = '#24BD8E';

const styles = StyleSheet.create({
  texts: { alignItems: 'center', gap: 8 },
  title: { fontFamily: theme.fonts.bold, color: theme.colors.dusky, textAlign: 'center' },
  text: { color: theme.colors.ash, textAlign: 'center' },
  number: { fontFamily: theme.fonts.bold },
  lines: { flexDirection: 'row', justifyContent: 'center', gap: 6, alignSelf: 'stretch' },
  track: { backgroundColor: 'rgba(35, 31, 32, 0.16)', overflow: 'hidden' },
  edge: { width: '100%', height: moderateScale(4) },
  short: {
    width: moderateScale(109),
    flexShrink: 1,
    height: moderateScale(6),
    borderRadius: moderateScale(3),
  },
  fill: { flex: 1, transformOrigin: 'left', backgroundColor: theme.colors.danger },
  // To change the colour, a second line fades in over the first: the native driver can animate
  // opacity, but not colours.
  fullColor: { flex: 1, backgroundColor: green },
});
