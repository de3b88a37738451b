import { type ComponentProps, memo } from 'react';
import {
  type StyleProp,
  StyleSheet,
  type TextStyle,
  useWindowDimensions,
  View,
  type ViewStyle,
} from 'react-native';
import { moderateScale } from '@/core/scaling';
import {
  borderColor,
  color as themeColor,
  type HeadingTag,
  textColor as themeTextColor,
  theme,
} from '@/core/theme';
import { get } from '@/i18n';
import { useGuardedPress } from '../overlays/useJustOpened';
import { Icon } from './Icon';
import { PressArea } from './PressArea';
import { fontSizeForLabel, longestWordWidth, Text, useFontSizes, useIsLargeText } from './Text';

const paddings = { extraLarge: 20, large: 15, default: 10, small: 5 };
const disabledColor = '#aaaaaa';
/**
 * The grey of a button with `isReady={false}`. It can be pressed, so its title must be easier to
 * read than that of a disabled one.
 */
const missingColor = theme.colors.darkGray;
/**
 * The horizontal margins of the screen and the card around a button. Used to estimate the width for
 * the title.
 */
const MARGINS = 64;

type Props = {
  title?: string;
  titleStyle?: StyleProp<TextStyle>;
  tag?: HeadingTag;
  fontSize?: number;
  /** A colour of the theme for the background, or with `outline` for the border, title and icon. */
  color?: string;
  textColor?: string;
  size?: keyof typeof paddings;
  iconName?: string;
  iconColor?: string;
  iconSize?: number;
  /** "top" puts the icon above the title. "center" puts it beside the title, and centres both. */
  iconPosition?: 'left' | 'top' | 'center';
  /** Draws the icon in a white circle. */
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
  /**
   * Read out by screen readers after the title, for example to distinguish buttons with the same
   * title.
   */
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
  const padding = moderateScale(paddings[size] ?? paddings.default);
  const hasIconBeside = !!iconName && iconPosition !== 'top';
  // The width of the button without its title: the padding, and an icon beside the title.
  const around = 2 * padding + 10 + (hasIconBeside ? moderateScale(iconSize) : 0);
  const sizes = useFontSizes();
  const isLargeText = useIsLargeText();
  const availableWidth = useWindowDimensions().width - MARGINS;
  const press = useGuardedPress(title, onPress);
  const titleSize = fontSizeForLabel(
    title,
    fontSize || (sizes[(title && tag) || 'h4'] ?? sizes.h4),
    availableWidth - around,
    'bold',
  );
  if (!visible) return <View style={block && styles.block} />;

  const borderRadius = noRound ? 0 : round ? padding + 7.5 : 3;
  const main = themeColor(color);
  const isGrey = disabled || !isReady;
  const tint = disabled ? disabledColor : !isReady ? missingColor : outline ? main : undefined;
  // If a taller neighbour stretches the button, keep its content in the middle. Only an icon at the
  // left stays at the edge.
  const centred = !iconName || iconPosition !== 'left';
  const icon = iconName && (
    <Icon
      name={iconName}
      size={moderateScale(iconSize)}
      color={tint ?? (iconColor ? themeColor(iconColor) : '#ffffff')}
    />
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
        block && isLargeText && { minWidth: around + titleSize * longestWordWidth(title, 'bold') },
        containerStyle,
        noMargin && styles.noMargin,
      ]}
    >
      <View
        style={[
          styles.box,
          {
            padding,
            borderRadius,
            backgroundColor: isGrey ? '#eaeaea' : main,
            flexDirection: hasIconBeside ? 'row' : 'column',
            justifyContent: centred ? 'center' : 'flex-start',
          },
          outline && { backgroundColor: 'transparent', borderWidth: 1, borderColor: main },
          block && styles.block,
        ]}
      >
        {icon && iconCircularView ? <View style={styles.circle}>{icon}</View> : icon}
        <View style={styles.labelled}>
          <Text
            fontSize={titleSize}
            style={[styles.title, { color: tint ?? themeTextColor(textColor) }, titleStyle]}
          >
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

/** The main action of a form or a message. Use only one on a screen. */
export const StrongButton = (props: ComponentProps<typeof Button>) => (
  <Button round size="large" textColor="light" {...props} />
);

type QuietButtonProps = Pick<
  ComponentProps<typeof Button>,
  'title' | 'onPress' | 'disabled' | 'size' | 'iconName' | 'noMargin' | 'block' | 'containerStyle'
>;

/** A less important action beside a `StrongButton`, such as "Cancel". */
export const QuietButton = (props: QuietButtonProps) => (
  <Button
    round
    outline
    size="large"
    color="gray"
    iconPosition="center"
    iconSize={18}
    titleStyle={styles.quietButtonTitle}
    {...props}
  />
);

type TrashButtonProps = {
  /** The name of the entry that the button deletes, for screen readers. */
  name?: string | null;
  onPress: () => void;
};

/** A button that deletes the entry beside it. */
export const TrashButton = ({ name, onPress }: TrashButtonProps) => (
  <PressArea
    accessibilityLabel={[get('DELETE'), name].filter(Boolean).join(', ')}
    onPress={onPress}
    style={styles.trash}
  >
    <Icon name="trash" size={22} color={theme.colors.danger} />
  </PressArea>
);

const styles = StyleSheet.create({
  trash: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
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
  labelled: { flexShrink: 1, maxWidth: '100%' },
  title: { fontFamily: theme.fonts.bold, paddingHorizontal: 5, textAlign: 'center' },
  underline: { height: 1 },
  quietButtonTitle: { color: '#4a5563' },
});
