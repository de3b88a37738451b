/*
 * Renders the given actions as buttons side by side and leaves their effects to the callers'
 * `onPress`. An action's name selects its colour, its icon and its translated title.
 */
import { StyleSheet, View } from 'react-native';
import { Button } from '@/components';
import { get } from '@/i18n';

/**
 * The keys also serve as text keys and as React keys, so a name may occur only once in a bar.
 */
const looks = {
  DELETE: { color: 'danger', iconName: 'close' },
  UPDATE: { color: 'gray', iconName: 'create-outline' },
};

export type Action = { name: keyof typeof looks; onPress: () => void };

/** What can be done with the entry that is chosen in a list. */
export const ActionBar = ({ actions }: { actions: Action[] }) => (
  <View style={styles.bar}>
    {actions.map(({ name, onPress }) => (
      <Button
        key={name}
        block
        noMargin
        noRound
        size="small"
        textColor="light"
        iconPosition="top"
        title={get(name)}
        onPress={onPress}
        {...looks[name]}
      />
    ))}
  </View>
);

const styles = StyleSheet.create({ bar: { flexDirection: 'row', minHeight: 70 } });
