/*
 * Shows a full-screen birthday greeting: a drawn cake with balloons above a panel with the user's
 * name and the message. The picture is pure SVG, built from small shape helpers that share one 300
 * by 300 coordinate system, so it scales to whatever room the page leaves it. Both the close
 * button and the escape action of the surrounding modal pop the screen from the router.
 */
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import Svg, { Circle, G, Path, Rect, type SvgProps } from 'react-native-svg';
import {
  centeredFrame,
  DashboardContainer,
  Icon,
  LightBoxModal,
  PressArea,
  Text,
} from '@/components';
import { TextLogo } from '@/components/logo/Logo';
import { Router } from '@/core/router';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { useStore } from '@/store/kit/useStore';

export function Birthday() {
  // There may be no signed-in user. The name is then undefined and the heading stays empty, while
  // the rest of the greeting is still shown.
  const name = useStore(({ user }) => user.userDetails?.name);
  // The hook renders again when the window changes size, so the panel keeps at least a third of
  // the current height, for example 300 of 900.
  const { height } = useWindowDimensions();
  return (
    <LightBoxModal onEscape={Router.pop}>
      <DashboardContainer containerStyle={styles.page}>
        <ScrollView contentContainerStyle={styles.scrolled}>
          <View style={styles.picture}>
            {/* The picture fills the available space, but doesn't make the page higher. */}
            <View style={StyleSheet.absoluteFill}>
              <BirthdayPicture width="100%" height="100%" />
            </View>
          </View>
          <View style={[styles.panel, { minHeight: height / 3 }]}>
            <Text tag="h1" role="heading" style={styles.name}>
              {name?.toUpperCase()}
            </Text>
            <View style={[styles.line, { width: '70%' }]} />
            <Text tag="h2" style={styles.text}>
              Grattis på födelsedagen
            </Text>
            <Text style={styles.text}>{get('BIRTHDAY_MESSAGE')}</Text>
            <View style={[styles.line, { width: '90%' }]} />
            <TextLogo width={moderateScale(140)} height={moderateScale(40)} />
          </View>
        </ScrollView>
        <PressArea
          accessibilityLabel={get('CLOSE')}
          onPress={() => Router.pop()}
          style={styles.close}
        >
          <Icon name="close" size={28} color={theme.colors.white} />
        </PressArea>
      </DashboardContainer>
    </LightBoxModal>
  );
}

/**
 * These colours are read once, when the module loads, and are shared by the shapes below.
 */
const { lightPrimary, primary, secondary, white } = theme.colors;

/**
 * The point x, y lies near the middle of the balloon, but stringPath uses absolute picture
 * coordinates. Whoever moves a balloon must therefore move its string as well. A string starts 36
 * below y, for example at 124 for a balloon at y 88.
 */
type BalloonProps = { x: number; y: number; color: string; stringPath: string };

/**
 * The string comes first so that the knot, which reaches from y + 28 to y + 37, covers its upper
 * end. The body spans 27 to either side of x and runs from y - 34 to y + 30.
 */
const Balloon = ({ x, y, color, stringPath }: BalloonProps) => (
  <G>
    <Path d={stringPath} stroke={white} strokeWidth={1.5} strokeOpacity={0.7} fill="none" />
    <Path
      d={`M${x} ${y - 34}c17 0 27 13 27 29c0 17-14 31-27 35c-13-4-27-18-27-35c0-16 10-29 27-29z`}
      fill={color}
    />
    <Path d={`M${x} ${y + 28}l6 9h-12z`} fill={color} />
    <Path
      d={`M${x - 15} ${y - 6}c0-9 4-15 10-17`}
      stroke={white}
      strokeWidth={4}
      strokeOpacity={0.6}
      strokeLinecap="round"
      fill="none"
    />
  </G>
);

/**
 * Only x varies, as the candles stand on the same cake. The stick runs from 160 to 194 and the
 * cake starts at 192, so the cake must be drawn later to hide the foot. The flame ends at 160,
 * right on top of the stick.
 */
const Candle = ({ x }: { x: number }) => (
  <G>
    <Rect x={x - 4} y={160} width={8} height={34} rx={3} fill={white} />
    <Path d={`M${x - 4} 172l8-6v8l-8 6z`} fill={secondary} />
    <Path d={`M${x} 136c7 8 8 13 8 16a8 8 0 0 1-16 0c0-3 1-8 8-16z`} fill={theme.colors.warning} />
  </G>
);

/**
 * Each row holds x, y and a rotation in degrees around that point. The x value also serves as the
 * React key, so it must stay unique.
 */
const confetti = [
  [36, 150, 20],
  [70, 24, 70],
  [128, 128, 45],
  [186, 20, 10],
  [268, 150, 60],
  [236, 30, 80],
  [22, 70, 35],
  [282, 80, 15],
];

/**
 * Later shapes cover earlier ones, so the order matters: confetti, balloons, candles, upper cake
 * layer, icing, lower layer, dots and plate. The props are spread last, which lets a caller set
 * the size and also override the viewBox or aria-hidden.
 */
export const BirthdayPicture = (props: SvgProps) => (
  <Svg viewBox="0 0 300 300" aria-hidden {...props}>
    {confetti.map(([x, y, turn], index) => (
      <Rect
        key={x}
        x={x}
        y={y}
        width={10}
        height={5}
        rx={2}
        transform={`rotate(${turn} ${x} ${y})`}
        fill={index % 2 ? secondary : lightPrimary}
      />
    ))}
    <Balloon x={66} y={88} color={secondary} stringPath="M66 124c-4 40 20 50 14 96" />
    <Balloon x={234} y={88} color={secondary} stringPath="M234 124c4 40-20 50-14 96" />
    <Balloon x={106} y={60} color={lightPrimary} stringPath="M106 96c4 50-20 60-16 124" />
    <Balloon x={194} y={60} color={lightPrimary} stringPath="M194 96c-4 50 20 60 16 124" />
    <Candle x={122} />
    <Candle x={150} />
    <Candle x={178} />
    <Path d="M92 206a14 14 0 0 1 14-14h88a14 14 0 0 1 14 14v34H92z" fill={lightPrimary} />
    <Path
      d="M92 206a14 14 0 0 1 14-14h88a14 14 0 0 1 14 14v8c0 12-16 12-16 0c0 16-18 16-18 0c0 10-16 10-16 0c0 18-18 18-18 0c0 10-16 10-16 0c0 14-18 14-18 0c0 10-14 10-14 0z"
      fill={secondary}
    />
    <Path d="M68 246a12 12 0 0 1 12-12h140a12 12 0 0 1 12 12v34H68z" fill={white} />
    {[92, 121, 150, 179, 208].map((x) => (
      <Circle key={x} cx={x} cy={257} r={6} fill={primary} />
    ))}
    <Rect x={48} y={278} width={204} height={8} rx={4} fill={lightPrimary} />
  </Svg>
);

/**
 * flexGrow lets the content fill a tall window, where the picture takes the spare height. In a low
 * window the picture keeps its minimum height and the page scrolls. The close button is positioned
 * absolutely outside the scroll view, so it stays in place.
 */
const styles = StyleSheet.create({
  page: { backgroundColor: theme.colors.white },
  scrolled: { flexGrow: 1 },
  picture: { flex: 1, minHeight: moderateScale(160), backgroundColor: theme.colors.primary },
  panel: {
    ...centeredFrame,
    alignItems: 'center',
    justifyContent: 'space-evenly',
    padding: 16,
    gap: 8,
  },
  name: { fontFamily: theme.fonts.bold, color: theme.colors.primary, textAlign: 'center' },
  text: { fontFamily: theme.fonts.regular, color: theme.textColor.dark, textAlign: 'center' },
  line: { height: 1, backgroundColor: theme.borderColors.dark },
  close: {
    position: 'absolute',
    top: 12,
    left: 12,
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
