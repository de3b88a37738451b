import type { ReactNode } from 'react';
import { Platform, StyleSheet } from 'react-native';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get, type TextKey } from '@/i18n';
import { Icon } from '../basics/Icon';
import { PressArea } from '../basics/PressArea';

type Props = {
  icon: string;
  label: TextKey;
  size?: number;
  isBusy?: boolean;
  /** Whether a toggle button is switched on. */
  isOn?: boolean;
  onPress: () => void;
  children?: ReactNode;
};

export const BarButton = ({ icon, label, size = 26, isBusy, isOn, onPress, children }: Props) => (
  <PressArea
    accessibilityLabel={get(label)}
    aria-busy={isBusy}
    aria-pressed={isOn}
    disabled={isBusy}
    onPress={onPress}
    style={[styles.button, isBusy && styles.busy]}
  >
    <Icon name={icon} size={moderateScale(size)} color={theme.colors.white} />
    {children}
  </PressArea>
);

type NavigationButtonProps = Pick<Props, 'onPress'>;

export const MenuButton = ({ onPress }: NavigationButtonProps) => (
  <BarButton icon="md-menu" label="MENU_BUTTON" onPress={onPress} />
);

export const BackButton = ({ onPress }: NavigationButtonProps) => (
  <BarButton
    icon={Platform.OS === 'android' ? 'arrow-back' : 'chevron-back'}
    label="BACK"
    size={30}
    onPress={onPress}
  />
);

const styles = StyleSheet.create({
  button: { flex: 1, alignSelf: 'stretch', alignItems: 'center', justifyContent: 'center' },
  busy: { opacity: 0.5 },
});
