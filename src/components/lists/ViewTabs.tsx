import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { PressArea } from '../basics/PressArea';
import { fontSizeForLabel, Text, useFontSizes } from '../basics/Text';

const TITLE_PADDING = 6;

type Props = {
  /** The translation keys of the tab titles. */
  titles: readonly string[];
  selectedIndex: number;
  onSelect: (index: number) => void;
};

/** Tabs that switch between the views of a screen. For a choice within a form, use `Tabs`. */
export const ViewTabs = ({ titles, selectedIndex, onSelect }: Props) => {
  const { h3 } = useFontSizes();
  const titleWidth = useWindowDimensions().width / titles.length - 2 * TITLE_PADDING;
  const size = Math.min(
    ...titles.map((title) => fontSizeForLabel(get(title), h3, titleWidth, 'bold')),
  );
  return (
    <View role="tablist" style={styles.strip}>
      {titles.map((title, index) => {
        const isSelected = index === selectedIndex;
        return (
          <PressArea
            key={title}
            role="tab"
            aria-selected={isSelected}
            onPress={() => onSelect(index)}
            style={[styles.tab, isSelected && styles.selectedTab]}
          >
            <Text fontSize={size} style={[styles.title, isSelected && styles.selectedTitle]}>
              {get(title)}
            </Text>
          </PressArea>
        );
      })}
    </View>
  );
};

const styles = StyleSheet.create({
  strip: {
    flexDirection: 'row',
    justifyContent: 'center',
    borderBottomWidth: 1,
    borderColor: theme.colors.grey,
    backgroundColor: theme.colors.white,
  },
  tab: {
    flex: 1,
    maxWidth: 340,
    minHeight: 48,
    paddingVertical: 10,
    paddingHorizontal: TITLE_PADDING,
    alignItems: 'center',
    justifyContent: 'center',
    borderBottomWidth: 3,
    borderColor: 'transparent',
  },
  selectedTab: { borderColor: theme.colors.primary },
  title: { textAlign: 'center', color: theme.textColor.dark, fontFamily: theme.fonts.medium },
  selectedTitle: { color: theme.colors.primary, fontFamily: theme.fonts.bold },
});
