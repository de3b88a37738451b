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
  /** A translation key. */
  buttonTitle?: TextKey;
  /** Tries again, or does what fills the place. */
  onPress?: () => void;
};

const UNREACHED = 'cloud-offline-outline';

/** Stands where a screen has nothing to show, above all where it couldn't be loaded. */
export const EmptyState = ({ text, icon = UNREACHED, buttonTitle = 'REFRESH', onPress }: Props) => (
  <View style={styles.page}>
    <Icon name={icon} size={moderateScale(44)} color={theme.colors.gray} />
    <Text
      tag="h3"
      role={onPress || icon === UNREACHED ? 'alert' : undefined}
      aria-live="polite"
      style={styles.text}
    >
      {text}
    </Text>
    {onPress && <Button round title={get(buttonTitle)} textColor="light" onPress={onPress} />}
  </View>
);

type LoadFailureProps = { reason?: string; onRetry: () => void };

/** Stands in place of a form whose record couldn't be read. A `RecordList` says it by itself. */
export const LoadFailure = ({ reason, onRetry }: LoadFailureProps) =>
  reason !== undefined && <EmptyState text={reason} onPress={onRetry} />;

/** The same in one line, where only a part is missing of what can be used all the same. */
export const PartFailure = ({ onRetry }: Pick<LoadFailureProps, 'onRetry'>) => (
  <PressArea role="button" onPress={onRetry} style={styles.part}>
    <Icon name="cloud-offline-outline" size={moderateScale(22)} color={theme.colors.dusky} />
    <Text style={styles.partText}>{get('NETWORK_ERROR')}</Text>
    <Text style={styles.partButton}>{get('REFRESH')}</Text>
  </PressArea>
);

/**
 * Says that a load has failed since the screen opened: a list that didn't come is no empty one. It is
 * named by its action; `showKept` then also shows what the device has kept of it.
 */
export function useLoadFailure(load: ActionType, showKept?: () => void): string | undefined {
  const failure = useStore(({ loads }) => loads.failed[load]);
  // A failure from before the screen opened is ignored: the screen loads again.
  const [earlier] = useState(failure);
  const hasFailed = failure !== undefined && failure !== earlier;
  const fallBack = useEffectEvent(() => showKept?.());
  useEffect(() => {
    if (hasFailed) fallBack();
  }, [hasFailed]);
  return hasFailed ? get('NETWORK_ERROR') : undefined;
}

const styles = StyleSheet.create({
  page: { alignItems: 'center', gap: 12, paddingTop: 50, paddingHorizontal: 32 },
  part: { flexDirection: 'row', alignItems: 'center', gap: 10, paddingVertical: 10 },
  partText: { flex: 1, color: theme.colors.dusky },
  partButton: { color: theme.colors.primary, fontFamily: theme.fonts.bold },
  text: { textAlign: 'center', color: theme.textColor.dark, fontFamily: theme.fonts.medium },
});
