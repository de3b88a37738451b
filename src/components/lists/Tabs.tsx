import {
  StyleSheet,
  useWindowDimensions,
  View,
  type StyleProp,
  type ViewStyle,
} from 'react-native';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { PressArea } from '../basics/PressArea';
import { fontSizeForLabel, Text, useFontSizes } from '../basics/Text';

type Props = {
  leftTabText: string;
  rightTabText: string;
  leftTabPress?: () => void;
  rightTabPress?: () => void;
  leftTabActive?: boolean;
  rightTabActive?: boolean;
  mainStyle?: StyleProp<ViewStyle>;
};

export const Tabs = ({
  leftTabText,
  rightTabText,
  leftTabPress,
  rightTabPress,
  leftTabActive,
  rightTabActive,
  mainStyle,
}: Props) => (
  <View role="tablist" style={[styles.strip, mainStyle]}>
    <Tab text={leftTabText} isActive={leftTabActive} onPress={leftTabPress} />
    <Tab text={rightTabText} isActive={rightTabActive} onPress={rightTabPress} />
  </View>
);

type TabProps = { text: string; isActive?: boolean; onPress?: () => void };

const Tab = ({ text, isActive = false, onPress }: TabProps) => (
  <PressArea
    role="tab"
    aria-selected={isActive}
    onPress={onPress}
    style={[styles.tab, isActive && styles.activeTab]}
  >
    <Text fontSize={theme.fontSizes.s.h2} style={[styles.text, isActive && styles.activeText]}>
      {text}
    </Text>
  </PressArea>
);

/** The horizontal padding of a tab title. */
const PADDING = 6;

type ViewTabsProps = {
  /** The translation keys of the tab titles. */
  names: readonly string[];
  /** The index of the selected tab. */
  shown: number;
  onShow: (index: number) => void;
};

/** Tabs that switch between the views of a screen. For a choice within a form, use `Tabs`. */
export const ViewTabs = ({ names, shown, onShow }: ViewTabsProps) => {
  const { h3 } = useFontSizes();
  const titleWidth = useWindowDimensions().width / names.length - 2 * PADDING;
  const size = Math.min(
    ...names.map((name) => fontSizeForLabel(get(name), h3, titleWidth, 'bold')),
  );
  return (
    <View role="tablist" style={styles.views}>
      {names.map((name, index) => {
        const isShown = index === shown;
        return (
          <PressArea
            key={name}
            role="tab"
            aria-selected={isShown}
            onPress={() => onShow(index)}
            style={[styles.view, isShown && styles.shownView]}
          >
            <Text fontSize={size} style={[styles.title, isShown && styles.shownTitle]}>
              {get(name)}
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
    padding: 3,
    gap: 3,
    borderRadius: 10,
    backgroundColor: theme.colors.lightBlue,
  },
  tab: {
    flex: 1,
    minHeight: 44,
    padding: 8,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 8,
    backgroundColor: `${theme.colors.white}70`,
  },
  // Add a shadow: the background alone hardly shows which tab is selected.
  activeTab: { backgroundColor: theme.colors.white, boxShadow: '0 1px 4px rgba(0, 0, 0, 0.2)' },
  text: { textAlign: 'center', fontFamily: theme.fonts.medium, color: theme.colors.dark },
  activeText: { color: theme.colors.primary },
  views: {
    flexDirection: 'row',
    justifyContent: 'center',
    borderBottomWidth: 1,
    borderColor: theme.colors.grey,
    backgroundColor: theme.colors.white,
  },
  view: {
    flex: 1,
    maxWidth: 340,
    minHeight: 48,
    paddingVertical: 10,
    paddingHorizontal: PADDING,
    alignItems: 'center',
    justifyContent: 'center',
    borderBottomWidth: 3,
    borderColor: 'transparent',
  },
  shownView: { borderColor: theme.colors.primary },
  title: { textAlign: 'center', color: theme.textColor.dark, fontFamily: theme.fonts.medium },
  shownTitle: { color: theme.colors.primary, fontFamily: theme.fonts.bold },
});
