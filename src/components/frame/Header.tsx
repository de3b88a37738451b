import { useRef, useState, type ReactNode } from 'react';
import {
  Platform,
  StyleSheet,
  TextInput,
  useWindowDimensions,
  View,
  type HostInstance,
  type LayoutChangeEvent,
  type StyleProp,
  type ViewStyle,
} from 'react-native';
import { moderateScale } from '@/core/scaling';
import { handleAccesability } from '@/core/screenReaderTexts';
import { theme, type HeadingTag } from '@/core/theme';
import { get, type TextKey } from '@/i18n';
import { Icon } from '../basics/Icon';
import { FontAwesome } from '../basics/iconSets';
import { PressArea } from '../basics/PressArea';
import { fontSizeForLabel, Text, useFontSizes, useInputFontSize } from '../basics/Text';
import { useFocusHeading } from '../overlays/focus';

const BUTTON = 44;
const PADDING = 12;

type Props = {
  /** A text, not a translation key. */
  title?: string;
  titleTag?: HeadingTag;
  /** The font size of the title. Overrides `titleTag`. */
  fontSize?: number;
  leftBarButtonComponent?: () => ReactNode;
  rightBarButtonComponent?: () => ReactNode;
  /**
   * The following three styles replace the default ones for the left, middle and right part of the
   * bar.
   */
  leftContainerStyle?: StyleProp<ViewStyle>;
  centerContainerStyle?: StyleProp<ViewStyle>;
  rightContainerStyle?: StyleProp<ViewStyle>;
  showSearchBar?: boolean;
  searchPlaceholder?: string;
  searchOnChangeText?: (text: string) => void;
};

/** The title bar of a screen. */
export const Header = ({
  title,
  titleTag,
  fontSize,
  leftBarButtonComponent,
  rightBarButtonComponent,
  leftContainerStyle = styles.left,
  centerContainerStyle = styles.center,
  rightContainerStyle = styles.right,
  showSearchBar,
  searchPlaceholder,
  searchOnChangeText,
}: Props) => {
  const { size, measure } = useTitleSize(title, titleTag);
  const heading = useRef<HostInstance>(null);
  useFocusHeading(heading);
  return (
    <View style={[styles.bar, showSearchBar && styles.withSearch]}>
      <View style={styles.row}>
        {/*
         * iOS keeps the space of a missing button. On Android and the web, the title moves to the
         * edge.
         */}
        {(leftBarButtonComponent || Platform.OS === 'ios') && (
          <View style={leftContainerStyle}>{leftBarButtonComponent?.()}</View>
        )}
        <View style={centerContainerStyle} onLayout={measure}>
          <Text
            ref={heading}
            role="heading"
            accessibilityLabel={title && handleAccesability(title)}
            fontSize={fontSize || size}
            numberOfLines={3}
            ellipsizeMode="tail"
            style={styles.title}
          >
            {title}
          </Text>
        </View>
        <View style={rightContainerStyle}>{rightBarButtonComponent?.()}</View>
      </View>
      {showSearchBar && (
        <SearchBar placeholder={searchPlaceholder} onChangeText={searchOnChangeText} />
      )}
    </View>
  );
};

/** Estimates how many lines a title takes. `room` is the width divided by the font size. */
const linesOf = (title: string, room: number) => {
  let [lines, used] = [1, 0];
  for (const word of title.split(' ')) {
    const width = 0.57 * word.length;
    if (used && used + width > room) [lines, used] = [lines + 1, 0];
    used += width + 0.25;
  }
  return lines;
};

/**
 * The font size of the title. It is reduced for long titles, so that they don't break inside a word
 * or get too high.
 */
function useTitleSize(title: string | undefined, tag: HeadingTag = 'h1') {
  const { width } = useWindowDimensions();
  const [room, setRoom] = useState(Math.min(0.8 * width, width - 2 * BUTTON) - 2 * PADDING);
  const sizes = useFontSizes();
  const size = fontSizeForLabel(title ?? '', sizes[tag] ?? sizes.h1, room, 'bold');
  return {
    size: linesOf(title ?? '', room / size) > 2 ? Math.min(size, sizes.h2) : size,
    measure: ({ nativeEvent }: LayoutChangeEvent) =>
      setRoom(nativeEvent.layout.width - 2 * PADDING),
  };
}

const SearchBar = ({
  placeholder = get('SEARCH'),
  onChangeText,
}: {
  placeholder?: string;
  onChangeText?: (text: string) => void;
}) => (
  <View style={styles.search}>
    <View style={styles.searchIcon}>
      <Icon set={FontAwesome} name="search" size={moderateScale(15)} color={theme.textColor.gray} />
    </View>
    <TextInput
      role="searchbox"
      aria-label={placeholder}
      placeholder={placeholder}
      placeholderTextColor={theme.textColor.gray}
      onChangeText={onChangeText}
      autoCorrect={false}
      underlineColorAndroid="transparent"
      style={[styles.searchField, { fontSize: useInputFontSize() }]}
    />
  </View>
);

type BarButtonProps = {
  icon: string;
  /** A translation key. */
  label: TextKey;
  size?: number;
  /** Whether the button's action is running. */
  isBusy?: boolean;
  /** Whether the button is switched on. Undefined unless it is a toggle button. */
  isOn?: boolean;
  onPress: () => void;
  children?: ReactNode;
};

/** An icon button at one end of the title bar. */
export const BarButton = ({
  icon,
  label,
  size = 26,
  isBusy,
  isOn,
  onPress,
  children,
}: BarButtonProps) => (
  <PressArea
    accessibilityLabel={get(label)}
    aria-busy={isBusy}
    aria-pressed={isOn}
    disabled={isBusy}
    onPress={onPress}
    style={[styles.button, isBusy && styles.busy]}
  >
    <Icon name={icon} size={moderateScale(size)} color={theme.colors.white} />
    {children}
  </PressArea>
);

type WayProps = Pick<BarButtonProps, 'onPress'>;

export const MenuButton = ({ onPress }: WayProps) => (
  <BarButton icon="md-menu" label="MENU_BUTTON" onPress={onPress} />
);

export const BackButton = ({ onPress }: WayProps) => (
  <BarButton
    icon={Platform.OS === 'android' ? 'arrow-back' : 'chevron-back'}
    label="BACK"
    size={30}
    onPress={onPress}
  />
);

const styles = StyleSheet.create({
  bar: {
    minHeight: moderateScale(64),
    justifyContent: 'center',
    backgroundColor: theme.colors.primary,
  },
  withSearch: { minHeight: moderateScale(104) },
  row: {
    minHeight: moderateScale(56),
    paddingVertical: 4,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
  },
  left: { width: '10%', minWidth: BUTTON, alignSelf: 'stretch', alignItems: 'flex-start' },
  // All titles start at the same position, however wide the buttons are.
  center: {
    width: '80%',
    flexGrow: 1,
    flexShrink: 1,
    justifyContent: 'center',
    paddingHorizontal: PADDING,
  },
  right: {
    width: '10%',
    minWidth: BUTTON,
    alignSelf: 'stretch',
    alignItems: 'center',
    justifyContent: 'center',
  },
  title: { color: '#fff', fontFamily: theme.fonts.bold, textAlign: 'left' },
  search: {
    flexDirection: 'row',
    alignItems: 'center',
    marginHorizontal: 10,
    marginBottom: 8,
    borderRadius: moderateScale(3),
    backgroundColor: '#fff',
  },
  searchIcon: { flex: 1, alignItems: 'center' },
  searchField: {
    flex: 6,
    height: moderateScale(40),
    fontFamily: theme.fonts.regular,
    color: theme.textColor.dark,
    outlineColor: theme.colors.secondary,
  },
  button: { flex: 1, alignSelf: 'stretch', alignItems: 'center', justifyContent: 'center' },
  busy: { opacity: 0.5 },
});
