import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { platform } from '@/platform/device';
import { Icon } from '../basics/Icon';
import { PressArea } from '../basics/PressArea';
import { Text } from '../basics/Text';

export const hasPullToRefresh = platform !== 'web';

type Props = { disabled: boolean; isBusy: boolean; onPress: () => void };

/** Replaces pull-to-refresh on the web. */
export const RefreshButton = ({ disabled, isBusy, onPress }: Props) => (
  <PressArea disabled={disabled} aria-busy={isBusy} onPress={onPress} style={styles.button}>
    <View style={styles.icon}>
      {isBusy ? (
        <ActivityIndicator aria-hidden size="small" color={theme.colors.primary} />
      ) : (
        <Icon name="refresh" size={18} color={theme.colors.primary} />
      )}
    </View>
    <Text style={styles.text}>{get('REFRESH')}</Text>
  </PressArea>
);

const styles = StyleSheet.create({
  button: {
    alignSelf: 'flex-end',
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 44,
    paddingHorizontal: 16,
    gap: 6,
  },
  icon: { width: 20, height: 20, alignItems: 'center', justifyContent: 'center' },
  text: { color: theme.colors.primary, fontFamily: theme.fonts.medium },
});
