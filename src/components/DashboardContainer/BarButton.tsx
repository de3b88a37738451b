import { Platform, StyleSheet } from 'react-native';
import { moderateScale } from '@/core/scaling';
import { get } from '@/i18n';
import { Icon } from '../Icon';
import { PressArea } from '../PressArea';

type Props = { onPress: () => void };

export const MenuButton = ({ onPress }: Props) => (
  <PressArea accessibilityLabel={get('MENU_BUTTON')} onPress={onPress} style={styles.button}>
    <Icon name="md-menu" size={moderateScale(25)} color="#fff" />
  </PressArea>
);

export const BackButton = ({ onPress }: Props) => (
  <PressArea accessibilityLabel={get('BACK')} onPress={onPress} style={styles.button}>
    <Icon
      name={Platform.OS === 'android' ? 'arrow-back' : 'chevron-back'}
      size={moderateScale(30)}
      color="#fff"
    />
  </PressArea>
);

const styles = StyleSheet.create({
  button: { flex: 1, alignSelf: 'stretch', alignItems: 'center', justifyContent: 'center' },
});
