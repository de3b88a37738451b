/*
 * Covers the app with a maintenance notice and keeps asking whether the maintenance is over. The
 * checks are store actions, sent by a timer and whenever the app becomes active, and this
 * component doesn't read their result itself. Both sources live exactly as long as the screen is
 * mounted. The picture below the logo is drawn from SVG shapes.
 */
import { useEffect } from 'react';
import { AppState, StyleSheet, View } from 'react-native';
import Svg, { Circle, G, Path, Rect, type SvgProps } from 'react-native-svg';
import { DashboardContainer, LightBoxModal, Text } from '@/components';
import { EditionLogo } from '@/components/logo/Logo';
import { AppStore } from '@/core/appStore';
import { Router } from '@/core/router';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';

const CHECK_INTERVAL_MS = 60_000;

/** Asks the server whether the maintenance is over. If so, this screen closes. */
const checkMaintenance = () => AppStore.dispatch({ type: 'APP_CHECK_UNDER_MAINTENANCE' });

export function UnderMaintenance() {
  // Nothing is checked on mount: the first check comes after a full minute or when the app becomes
  // active, whichever is earlier.
  useEffect(() => {
    const timer = setInterval(checkMaintenance, CHECK_INTERVAL_MS);
    // Timers may be held up while the app is in the background, so a returning user gets a check
    // at once instead of waiting for the next tick.
    const subscription = AppState.addEventListener('change', (state) => {
      if (state === 'active') checkMaintenance();
    });
    // Without this cleanup a closed screen would go on sending checks, and each reopening would
    // add another timer and listener.
    return () => {
      clearInterval(timer);
      subscription.remove();
    };
  }, []);

  return (
    <LightBoxModal onEscape={Router.pop}>
      <DashboardContainer showHeaderBar={false}>
        <View style={styles.page}>
          <EditionLogo width={moderateScale(200)} height={moderateScale(100)} />
          <MaintenancePicture width={moderateScale(200)} height={moderateScale(200)} />
          <View style={styles.message}>
            <Text tag="h2" role="heading" style={[styles.text, styles.bold]}>
              {get('UNDERMAINTENANCE_MSG')}
            </Text>
            <Text style={styles.text}>{get('UNDERMAINTENANCE_SUB_MSG')}</Text>
          </View>
        </View>
      </DashboardContainer>
    </LightBoxModal>
  );
}

const { lightPrimary, primary, secondary, white } = theme.colors;

/**
 * Four bars through the centre, turned by 45 degrees each, make eight teeth. The gear is drawn
 * around the origin, so it is scaled about its own centre and then moved to x, y. Its teeth reach
 * 34 units before scaling, about 29 at size 0.86.
 */
const Gear = ({ x, y, size, color }: { x: number; y: number; size: number; color: string }) => (
  <G transform={`translate(${x} ${y}) scale(${size})`}>
    {[0, 45, 90, 135].map((turn) => (
      <Rect
        key={turn}
        x={-6}
        y={-34}
        width={12}
        height={68}
        rx={4}
        transform={`rotate(${turn})`}
        fill={color}
      />
    ))}
    <Circle r={26} fill={color} />
    <Circle r={11} fill={white} />
  </G>
);

/**
 * The gears nearly touch: their centres are about 49 apart and their teeth reach about 29 and 19.
 * Changing one position or size means adjusting the other gear.
 */
export const MaintenancePicture = (props: SvgProps) => (
  <Svg viewBox="0 0 200 200" aria-hidden {...props}>
    <Circle cx={100} cy={96} r={88} fill={lightPrimary} />
    <Path
      d="M52 42h96a18 18 0 0 1 18 18v64a18 18 0 0 1-18 18H98l-28 26v-26H52a18 18 0 0 1-18-18V60a18 18 0 0 1 18-18z"
      fill={white}
      stroke={primary}
      strokeWidth={6}
      strokeLinejoin="round"
    />
    <Gear x={84} y={86} size={0.86} color={primary} />
    <Gear x={128} y={108} size={0.56} color={secondary} />
  </Svg>
);

const styles = StyleSheet.create({
  page: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'space-evenly',
    padding: 24,
    backgroundColor: theme.colors.white,
  },
  message: { gap: 8 },
  text: { textAlign: 'center', color: '#026bb1', fontFamily: theme.fonts.regular },
  bold: { fontFamily: theme.fonts.bold },
});
