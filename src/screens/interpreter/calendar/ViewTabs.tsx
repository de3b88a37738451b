import { StyleSheet, View } from 'react-native';
import { PressArea, Text } from '@/components';
import { theme } from '@/core/theme';
import { get } from '@/i18n';

type Props = { shown: number; onShow: (tab: number) => void };

/** The ways to look at a calendar. */
export const ViewTabs = ({ shown, onShow }: Props) => (
  <View role="tablist" style={styles.tabs}>
    {['MONTH', 'WEEK', 'DAY'].map((name, tab) => {
      const isShown = tab === shown;
      return (
        <PressArea
          key={name}
          role="tab"
          aria-selected={isShown}
          onPress={() => onShow(tab)}
          style={[styles.tab, isShown && styles.shown]}
        >
          <Text tag="h3" style={[styles.title, isShown && styles.shownTitle]}>
            {get(name)}
          </Text>
        </PressArea>
      );
    })}
  </View>
);

const { colors, fonts, borderColors } = theme;

const styles = StyleSheet.create({
  tabs: { flexDirection: 'row', backgroundColor: colors.primary },
  tab: {
    flex: 1,
    minHeight: 48,
    paddingTop: 5,
    alignItems: 'center',
    justifyContent: 'center',
    borderBottomWidth: 5,
    borderColor: colors.primary,
  },
  shown: { borderColor: borderColors.medium },
  title: { textAlign: 'center', color: colors.white, fontFamily: fonts.regular },
  shownTitle: { fontFamily: fonts.bold },
});
