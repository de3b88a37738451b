import { useEffect, useEffectEvent, useState, type ReactElement } from 'react';
import { ActivityIndicator, Animated, StyleSheet, View } from 'react-native';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { Icon } from '../basics/Icon';
import { Text } from '../basics/Text';
import { useAnimateTo } from '../basics/useAnimateTo';
import { EmptyState } from './EmptyState';
import { hasPullToRefresh } from './RefreshButton';

type EmptyListProps = {
  isLoading: boolean;
  error?: string;
  emptyText?: string;
  emptyIcon: string;
  onRefresh: () => void;
};

export const EmptyList = ({
  isLoading,
  error,
  emptyText,
  emptyIcon,
  onRefresh,
}: EmptyListProps) => {
  if (isLoading)
    return (
      <Message text={get('LOADING')}>
        <ActivityIndicator aria-hidden size="large" color={theme.colors.primary} />
      </Message>
    );
  if (error) return <EmptyState text={error} onPress={hasPullToRefresh ? onRefresh : undefined} />;
  if (!emptyText) return null;
  return (
    <Message text={emptyText}>
      <Icon name={emptyIcon} size={moderateScale(44)} color={theme.colors.gray} />
    </Message>
  );
};

type MessageProps = { text: string; children: ReactElement };

/** Fades in after a moment, so that it doesn't flash before lists that load quickly. */
const Message = ({ text, children }: MessageProps) => {
  const [opacity] = useState(() => new Animated.Value(0));
  const animateTo = useEffectEvent(useAnimateTo());
  useEffect(() => animateTo(opacity, 1, { duration: 200, delay: 200 }), [opacity]);
  const [firstLine, ...otherLines] = text.split('\n').map((line) => line.trim());
  return (
    <Animated.View style={[styles.message, { opacity }]}>
      {children}
      <Text tag="h3" style={styles.firstLine}>
        {firstLine}
      </Text>
      {hasPullToRefresh && otherLines.length > 0 && (
        <Text style={styles.otherLines}>{otherLines.join('\n')}</Text>
      )}
    </Animated.View>
  );
};

/** Shown above the rows of a list that couldn't be reloaded. */
export const ErrorBanner = ({ text }: { text: string }) => (
  <View role="alert" accessible style={styles.banner}>
    <Icon name="cloud-offline-outline" size={moderateScale(22)} color={theme.textColor.danger} />
    <Text style={styles.bannerText}>{text}</Text>
  </View>
);

const styles = StyleSheet.create({
  message: { alignItems: 'center', gap: 12, paddingTop: 50, paddingHorizontal: 32 },
  firstLine: { textAlign: 'center', color: theme.textColor.dark, fontFamily: theme.fonts.medium },
  otherLines: { textAlign: 'center', color: theme.textColor.dark },
  banner: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    margin: 12,
    padding: 12,
    borderRadius: 8,
    backgroundColor: theme.colors.lightGray,
  },
  bannerText: { flex: 1, color: theme.textColor.dark },
});
