import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { moderateScale } from '@/core/scaling';
import type { ActionType } from '@/core/actionTypes';
import { theme } from '@/core/theme';
import { get, type TextKey } from '@/i18n';
import { useStore } from '@/store/kit/useStore';
import { Button } from '../basics/Button';
import { Icon } from '../basics/Icon';
import { PressArea } from '../basics/PressArea';
import { Text } from '../basics/Text';

type Props = {
  text: string;
  icon?: string;
  buttonTitle?: TextKey;
  onPress?: () => void;
};

const OFFLINE_ICON = 'cloud-offline-outline';

export const EmptyState = ({
  text,
  icon = OFFLINE_ICON,
  buttonTitle = 'REFRESH',
  onPress,
}: Props) => (
  <View style={styles.page}>
    <Icon name={icon} size={moderateScale(44)} color={theme.colors.gray} />
    <Text
      tag="h3"
      role={onPress || icon === OFFLINE_ICON ? 'alert' : undefined}
      aria-live="polite"
      style={styles.text}
    >
      {text}
    </Text>
    {onPress && <Button round title={get(buttonTitle)} textColor="light" onPress={onPress} />}
  </View>
);

type LoadFailureProps = { reason?: string; onRetry: () => void };

/** Shown instead of a form whose record couldn't be loaded. A `RecordList` shows its own errors. */
export const LoadFailure = ({ reason, onRetry }: LoadFailureProps) =>
  reason !== undefined && <EmptyState text={reason} onPress={onRetry} />;

/** A short message for a screen that can be used although a part of it couldn't be loaded. */
export const PartFailure = ({ reason = get('NETWORK_ERROR'), onRetry }: LoadFailureProps) => (
  <PressArea role="button" onPress={onRetry} style={styles.part}>
    <Icon name={OFFLINE_ICON} size={moderateScale(22)} color={theme.colors.dusky} />
    <Text style={styles.partText}>{reason}</Text>
    <Text style={styles.partButton}>{get('REFRESH')}</Text>
  </PressArea>
);

/**
 * Returns an error message if the action `load` has failed since the screen was opened. Calls
 * `showCached` at the first failure, so that the screen can show the cached records.
 */
export function useLoadFailure(load: ActionType, showCached?: () => void): string | undefined {
  const failure = useStore(({ loads }) => loads.failed[load]);
  // Ignore a load that failed before this screen was opened: the screen loads again.
  const [earlierFailure] = useState(failure);
  const hasFailed = failure !== undefined && failure !== earlierFailure;
  const showCachedRecords = useEffectEvent(() => showCached?.());
  useEffect(() => {
    if (hasFailed) showCachedRecords();
  }, [hasFailed]);
  return hasFailed ? get('NETWORK_ERROR') : undefined;
}

const styles = StyleSheet.create({
  page: { alignItems: 'center', gap: 12, paddingTop: 50, paddingHorizontal: 32 },
  text: { textAlign: 'center', color: theme.textColor.dark, fontFamily: theme.fonts.medium },
  part: { flexDirection: 'row', alignItems: 'center', gap: 10, paddingVertical: 10 },
  partText: { flex: 1, color: theme.colors.dusky },
  partButton: { color: theme.colors.primary, fontFamily: theme.fonts.bold },
});
