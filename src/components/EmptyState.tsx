import { StyleSheet, View } from 'react-native';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { Button } from './Button';
import { Icon } from './Icon';
import { Text } from './Text';

type Props = {
  text: string;
  icon?: string;
  /** A translation key. */
  buttonTitle?: string;
  /** Tries again, or does what fills the place. */
  onPress?: () => void;
};

/** Stands where a screen has nothing to show, above all where it couldn't be loaded. */
export const EmptyState = ({
  text,
  icon = 'cloud-offline-outline',
  buttonTitle = 'REFRESH',
  onPress,
}: Props) => (
  <View style={styles.page}>
    <Icon name={icon} size={moderateScale(44)} color={theme.colors.gray} />
    <Text tag="h3" role={onPress && 'alert'} aria-live="polite" style={styles.text}>
      {text}
    </Text>
    {onPress && <Button round title={get(buttonTitle)} textColor="light" onPress={onPress} />}
  </View>
);

const styles = StyleSheet.create({
  page: { alignItems: 'center', gap: 12, paddingTop: 50, paddingHorizontal: 32 },
  text: { textAlign: 'center', color: theme.textColor.dark, fontFamily: theme.fonts.medium },
});
