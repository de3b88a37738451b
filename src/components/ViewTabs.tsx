import { StyleSheet, View } from 'react-native';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { PressArea } from './PressArea';
import { Text } from './Text';

type Props = {
  /** The translation keys of the views' names. */
  names: readonly string[];
  /** The place of the one that is seen. */
  shown: number;
  onShow: (place: number) => void;
};

/** Leads from one view to another that stands in its place. A choice within a form has `Tabs`. */
export const ViewTabs = ({ names, shown, onShow }: Props) => (
  <View role="tablist" style={styles.tabs}>
    {names.map((name, place) => {
      const isShown = place === shown;
      return (
        <PressArea
          key={name}
          role="tab"
          aria-selected={isShown}
          onPress={() => onShow(place)}
          style={[styles.tab, isShown && styles.shownTab]}
        >
          <Text tag="h3" style={[styles.title, isShown && styles.shownTitle]}>
            {get(name)}
          </Text>
        </PressArea>
      );
    })}
  </View>
);

const styles = StyleSheet.create({
  tabs: {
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
    padding: 10,
    alignItems: 'center',
    justifyContent: 'center',
    borderBottomWidth: 3,
    borderColor: 'transparent',
  },
  shownTab: { borderColor: theme.colors.primary },
  title: { textAlign: 'center', color: theme.textColor.dark, fontFamily: theme.fonts.medium },
  shownTitle: { color: theme.colors.primary, fontFamily: theme.fonts.bold },
});
