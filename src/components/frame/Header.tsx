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
import { get } from '@/i18n';
import { centeredFrame } from '../basics/centeredContent';
import { contrastEdge } from '../basics/contrast';
import { Icon } from '../basics/Icon';
import { FontAwesome } from '../basics/iconSets';
import { fontSizeForLabel, Text, useFontSizes, useInputFontSize } from '../basics/Text';
import { useFocusHeading } from '../overlays/focus';

const BUTTON_WIDTH = 44;
const TITLE_PADDING = 12;

type Props = {
  title?: string;
  titleTag?: HeadingTag;
  /** By default, the font size depends on `titleTag`. */
  fontSize?: number;
  leftBarButtonComponent?: () => ReactNode;
  rightBarButtonComponent?: () => ReactNode;
  /** Each of these styles replaces the default style of one part of the title bar. */
  leftContainerStyle?: StyleProp<ViewStyle>;
  centerContainerStyle?: StyleProp<ViewStyle>;
  rightContainerStyle?: StyleProp<ViewStyle>;
  showSearchBar?: boolean;
  searchPlaceholder?: string;
  searchOnChangeText?: (text: string) => void;
};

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
  const { size, measureTitle } = useTitleSize(title ?? '', titleTag);
  const heading = useRef<HostInstance>(null);
  useFocusHeading(heading);
  return (
    <View style={[styles.bar, showSearchBar && styles.withSearch]}>
      <View style={styles.row}>
        {/*
         * If there is no left button, leave its space empty on iOS. On Android and the web, the
         * title moves to the edge.
         */}
        {(leftBarButtonComponent || Platform.OS === 'ios') && (
          <View style={leftContainerStyle}>{leftBarButtonComponent?.()}</View>
        )}
        <View style={centerContainerStyle} onLayout={measureTitle}>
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

/**
 * Estimates how many lines a title takes. `lineWidth` is the line's width divided by the font size.
 */
const countLines = (title: string, lineWidth: number) => {
  let lines = 1;
  let usedWidth = 0;
  for (const word of title.split(' ')) {
    const wordWidth = 0.57 * word.length;
    if (usedWidth && usedWidth + wordWidth > lineWidth) {
      lines += 1;
      usedWidth = 0;
    }
    usedWidth += wordWidth + 0.25;
  }
  return lines;
};

/** Reduces the font size of long titles, so that they don't break inside a word or get too high. */
function useTitleSize(title: string, tag: HeadingTag = 'h1') {
  const screen = useWindowDimensions();
  const [titleWidth, setTitleWidth] = useState(
    Math.min(0.8 * screen.width, screen.width - 2 * BUTTON_WIDTH) - 2 * TITLE_PADDING,
  );
  const sizes = useFontSizes();
  const size = fontSizeForLabel(title, sizes[tag] ?? sizes.h1, titleWidth, 'bold');
  return {
    size: countLines(title, titleWidth / size) > 2 ? Math.min(size, sizes.h2) : size,
    measureTitle: ({ nativeEvent }: LayoutChangeEvent) =>
      setTitleWidth(nativeEvent.layout.width - 2 * TITLE_PADDING),
  };
}

type SearchBarProps = { placeholder?: string; onChangeText?: (text: string) => void };

const SearchBar = ({ placeholder = get('SEARCH'), onChangeText }: SearchBarProps) => (
  <View {...contrastEdge} style={styles.search}>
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

const styles = StyleSheet.create({
  bar: {
    minHeight: moderateScale(64),
    justifyContent: 'center',
    backgroundColor: theme.colors.primary,
  },
  withSearch: { minHeight: moderateScale(104) },
  row: {
    ...centeredFrame,
    minHeight: moderateScale(56),
    paddingVertical: 4,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
  },
  left: { width: '10%', minWidth: BUTTON_WIDTH, alignSelf: 'stretch', alignItems: 'flex-start' },
  // Fill the space between the buttons: otherwise, `space-between` would move the title away from a
  // narrow left button.
  center: {
    width: '80%',
    flexGrow: 1,
    flexShrink: 1,
    justifyContent: 'center',
    paddingHorizontal: TITLE_PADDING,
  },
  right: {
    width: '10%',
    minWidth: BUTTON_WIDTH,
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
});
