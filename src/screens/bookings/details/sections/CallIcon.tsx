import { StyleSheet } from 'react-native';
import { Icon, PressArea } from '@/components';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';

type Props = { number: string; onPress: (number: string) => void };

/** Calls the number of its row. */
export const CallIcon = ({ number, onPress }: Props) => (
  <PressArea
    accessibilityLabel={`${get('CALL_NOW')} ${number}`}
    hitSlop={8}
    onPress={() => onPress(number)}
    style={styles.button}
  >
    <Icon name="call" size={moderateScale(17)} color={green} />
  </PressArea>
);

/** The theme's green, dark enough to be read on white. */
export const green = '#2F7D32';

const styles = StyleSheet.create({
  button: {
    width: 36,
    height: 36,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: theme.colors.green,
    borderRadius: 8,
  },
});
