import { StyleSheet, View } from 'react-native';
import { theme } from '@/core/theme';
import { Row } from './Row';

type Props = { title: string; isOn: boolean; onPress: () => void; note?: string };

export const SwitchRow = ({ isOn, ...row }: Props) => (
  <Row
    {...row}
    role="switch"
    isOn={isOn}
    end={
      <View style={[styles.track, isOn && styles.on]}>
        <View style={styles.knob} />
      </View>
    }
  />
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
