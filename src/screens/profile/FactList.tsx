import { StyleSheet, View } from 'react-native';
import { centeredContent, Icon, ListItem } from '@/components';
import { theme } from '@/core/theme';
import type { Fact } from './profileFacts';

export const FactList = ({ facts }: { facts: Fact[] }) => (
  <View style={styles.list}>
    {facts.map(({ label, value, iconName }) => (
      <ListItem
        key={label}
        accessibilityLabel={`${label}, ${value}`}
        title={value}
        titleTag="h3"
        subTitle={label}
        listItemTitleStyle={styles.value}
        listItemSubTitleStyle={styles.label}
        listItemContainerStyle={styles.fact}
        renderLeftComponent={() => <Icon name={iconName} size={22} color={colors.primary} />}
      />
    ))}
  </View>
);

const { colors, fonts, borderColors } = theme;

const styles = StyleSheet.create({
  list: { ...centeredContent, paddingBottom: 32 },
  label: { color: colors.darkGray },
  fact: {
    minHeight: 60,
    paddingHorizontal: 16,
    borderBottomWidth: 1,
    borderColor: borderColors.light,
  },
  value: { color: colors.dusky, fontFamily: fonts.medium },
});
