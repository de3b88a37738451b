import { memo } from 'react';
import {
  StyleSheet,
  useWindowDimensions,
  View,
  type StyleProp,
  type TextStyle,
  type ViewStyle,
} from 'react-native';
import { moderateScale } from '@/core/scaling';
import {
  borderColor,
  color as themeColor,
  textColor as themeTextColor,
  theme,
  type HeadingTag,
} from '@/core/theme';
import { useGuardedPress } from '../overlays/doubleTaps';
import { contrastEdge } from './contrast';
import { Icon } from './Icon';
import { PressArea } from './PressArea';
import { fontSizeForLabel, longestWordWidth, Text, useFontSizes, useIsLargeText } from './Text';

const paddings = { extraLarge: 20, large: 15, default: 10, small: 5 };
const TITLE_PADDING = 5;

/**
 * The estimated margins of the screen and the card around a button: its title can't use this width.
 */
const OUTER_MARGINS = 64;

type Props = {
  title?: string;
  titleStyle?: StyleProp<TextStyle>;
  tag?: HeadingTag;
  fontSize?: number;
  /** Name of a theme colour for the background, or with `outline` for border, title and icon. */
  color?: string;
  textColor?: string;
  size?: keyof typeof paddings;
  iconName?: string;
  iconColor?: string;
  iconSize?: number;
  /** "top" puts the icon above the title. "center" puts it beside the title, and centres both. */
  iconPosition?: 'left' | 'top' | 'center';
  iconCircularView?: boolean;
  round?: boolean;
  noRound?: boolean;
  outline?: boolean;
  /**
   * Fills the remaining width of its row. With large text, the button stays as wide as the longest
   * word of its title: set `flexWrap` on the row, or the buttons can overflow it.
   */
  block?: boolean;
  underline?: boolean;
  underlineColor?: string;
  noMargin?: boolean;
  disabled?: boolean;
  /**
   * False while a form is incomplete. The button is grey but can be pressed: `onPress` should then
   * show what is missing.
   */
  isReady?: boolean;
  visible?: boolean | null;
  onPress?: () => void;
  accessible?: boolean;
  accessibilityLabel?: string;
  accessibilityHint?: string;
  containerStyle?: StyleProp<ViewStyle>;
  testID?: string;
};

export const Button = memo(function Button({
  title = '',
  titleStyle,
  tag,
  fontSize,
  color,
  textColor,
  size = 'default',
  iconName,
  iconColor,
  iconSize = 25,
  iconPosition = 'left',
  iconCircularView,
  round,
  noRound,
  outline,
  block,
  underline,
  underlineColor,
  noMargin,
  disabled = false,
  isReady = true,
  visible = true,
  onPress,
  accessible,
  accessibilityLabel,
  accessibilityHint,
  containerStyle,
  testID,
}: Props) {
  const isLargeText = useIsLargeText();
  const sizes = useFontSizes();
  const { width: screenWidth } = useWindowDimensions();
  const press = useGuardedPress(title, onPress);
  if (!visible) return <View style={block && styles.block} />;

  const padding = moderateScale(paddings[size] ?? paddings.default);
  const isIconBeside = !!iconName && iconPosition !== 'top';
  const widthWithoutTitle =
    2 * padding + 2 * TITLE_PADDING + (isIconBeside ? moderateScale(iconSize) : 0);
  const titleSize = fontSizeForLabel(
    title,
    fontSize || (sizes[(title && tag) || 'h4'] ?? sizes.h4),
    screenWidth - OUTER_MARGINS - widthWithoutTitle,
    'bold',
  );
  const minWidth = widthWithoutTitle + titleSize * longestWordWidth(title, 'bold');

  const colors = colorsOf({ color, textColor, iconColor, outline, disabled, isReady });
  const borderRadius = noRound ? 0 : round ? padding + 7.5 : 3;
  // If a taller neighbour stretches the button, keep its content in the middle. Only an icon at the
  // left stays at the edge.
  const isCentred = !iconName || iconPosition !== 'left';
  const icon = iconName && (
    <Icon name={iconName} size={moderateScale(iconSize)} color={colors.icon} />
  );

  return (
    <PressArea
      testID={testID}
      onPress={press}
      disabled={disabled}
      aria-disabled={disabled}
      accessible={accessible}
      accessibilityLabel={accessibilityLabel ?? (title || undefined)}
      accessibilityHint={accessibilityHint}
      hitSlop={padding < 10 ? 8 : 3}
      style={[
        styles.pressArea,
        // Browsers draw the focus outline around this view: give it the same corners as the visible
        // box.
        { borderRadius },
        block && styles.block,
        block && isLargeText && { minWidth },
        containerStyle,
        noMargin && styles.noMargin,
      ]}
    >
      <View
        {...contrastEdge}
        style={[
          styles.box,
          {
            padding,
            borderRadius,
            backgroundColor: colors.background,
            flexDirection: isIconBeside ? 'row' : 'column',
            justifyContent: isCentred ? 'center' : 'flex-start',
          },
          outline && { borderWidth: 1, borderColor: colors.border },
          block && styles.block,
        ]}
      >
        {icon && iconCircularView ? <View style={styles.circle}>{icon}</View> : icon}
        <View style={styles.titleBox}>
          <Text fontSize={titleSize} style={[styles.title, { color: colors.title }, titleStyle]}>
            {title}
          </Text>
          {underline && (
            <View style={[styles.underline, { backgroundColor: borderColor(underlineColor) }]} />
          )}
        </View>
      </View>
    </PressArea>
  );
});

type ColorProps = Pick<
  Props,
  'color' | 'textColor' | 'iconColor' | 'outline' | 'disabled' | 'isReady'
>;

const colorsOf = ({ color, textColor, iconColor, outline, disabled, isReady }: ColorProps) => {
  const main = themeColor(color);
  // The button of an incomplete form can be pressed: its title must be easier to read than that of
  // a disabled button.
  const grey = disabled ? '#aaaaaa' : !isReady ? theme.colors.darkGray : undefined;
  const tint = grey ?? (outline ? main : undefined);
  return {
    background: outline ? 'transparent' : grey ? '#eaeaea' : main,
    border: main,
    title: tint ?? themeTextColor(textColor),
    icon: tint ?? (iconColor ? themeColor(iconColor) : '#ffffff'),
  };
};

const styles = StyleSheet.create({
  pressArea: { margin: 3 },
  noMargin: { margin: 0 },
  block: { flex: 1 },
  box: { alignItems: 'center' },
  circle: {
    width: 30,
    height: 30,
    borderRadius: 15,
    backgroundColor: '#fff',
    alignItems: 'center',
    justifyContent: 'center',
  },
  titleBox: { flexShrink: 1, maxWidth: '100%' },
  title: { fontFamily: theme.fonts.bold, paddingHorizontal: TITLE_PADDING, textAlign: 'center' },
  underline: { height: 1 },
});
