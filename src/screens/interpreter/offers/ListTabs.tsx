/*
 * Draws one tab for each key of a record and reports the pressed one to the parent. It holds no
 * state: the highlight moves only when the parent passes a new `shown`.
 */
import { StyleSheet, View } from 'react-native';
import { PressArea, Text } from '@/components';
import { theme } from '@/core/theme';
import { get } from '@/i18n';

/**
 * The type parameter `View` hides the imported component's name in types only; `<View>` in the
 * markup is still the component. Tabs appear in the key order of `tabs`.
 */
type Props<View extends string> = {
  /** The translation key of each view's name. */
  tabs: Record<View, string>;
  shown: View;
  onShow: (view: View) => void;
};

/** Leads from one list to another that stands in its place. */
export const ListTabs = <View extends string>({ tabs, shown, onShow }: Props<View>) => (
  <View role="tablist" style={styles.tabs}>
    {(Object.keys(tabs) as View[]).map((view) => {
      // The shown tab stays pressable, so `onShow` can be called with the current view.
      const isShown = view === shown;
      return (
        <PressArea
          key={view}
          role="tab"
          aria-selected={isShown}
          onPress={() => onShow(view)}
          style={[styles.tab, isShown && styles.shownTab]}
        >
          <Text tag="h3" style={[styles.title, isShown && styles.shownTitle]}>
            {get(tabs[view])}
          </Text>
        </PressArea>
      );
    })}
  </View>
);

/**
 * Each tab has the 3-point border, transparent unless shown, so that the text doesn't move on
 * selection.
 */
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
