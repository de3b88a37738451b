import { StyleSheet, View } from 'react-native';
import { theme } from '@/core/theme';

/** The mark of what is switched on or off. The row that it stands in is what can be pressed. */
export const SwitchMark = ({ isOn }: { isOn: boolean }) => (
  <View style={[styles.track, isOn && styles.on]}>
    <View style={styles.knob} />
  </View>
);

const styles = StyleSheet.create({
  track: {
    width: 46,
    height: 28,
    padding: 3,
    borderRadius: 14,
    backgroundColor: theme.colors.iron,
    alignItems: 'flex-start',
  },
  on: { backgroundColor: theme.colors.primary, alignItems: 'flex-end' },
  knob: { width: 22, height: 22, borderRadius: 11, backgroundColor: theme.colors.white },
});
