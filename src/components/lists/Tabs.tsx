import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { theme } from '@/core/theme';
import { PressArea } from '../basics/PressArea';
import { Text } from '../basics/Text';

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
});
