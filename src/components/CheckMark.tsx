import { StyleSheet, View, type ColorValue } from 'react-native';
import { theme } from '@/core/theme';
import { Icon } from './Icon';

type Props = { isChecked: boolean; color?: ColorValue };

/** The square mark of a choice of several. What it stands in is what can be pressed. */
export const CheckMark = ({ isChecked, color = theme.colors.primary }: Props) => (
  <View style={[styles.box, { borderColor: color }, isChecked && { backgroundColor: color }]}>
    {isChecked && <Icon name="checkmark-sharp" size={16} color={theme.colors.white} />}
  </View>
);

const styles = StyleSheet.create({
  box: {
    width: 20,
    height: 20,
    borderRadius: 4,
    borderWidth: 1.5,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
