import { useSyncExternalStore } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { uploads } from '@/core/http/uploads';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { Text } from '../basics/Text';

/** A spinner that covers its parent and blocks presses. */
export const Spinner = ({ visible, percent }: { visible: boolean; percent?: number }) =>
  visible ? (
    <View
      accessible
      role="progressbar"
      aria-label={get('LOADING')}
      aria-valuenow={percent}
      style={styles.cover}
    >
      <View style={styles.box}>
        <ActivityIndicator aria-hidden size="large" color={theme.colors.primary} />
        {percent !== undefined && <Text style={styles.percent}>{`${percent} %`}</Text>}
      </View>
    </View>
  ) : null;

export const UploadSpinner = ({ visible }: { visible: boolean }) => (
  <Spinner visible={visible} percent={useSyncExternalStore(uploads.subscribe, uploads.percent)} />
);

const styles = StyleSheet.create({
  cover: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    // Otherwise, a double click selects the text below.
    userSelect: 'none',
  },
  box: {
    alignItems: 'center',
    padding: 18,
    gap: 8,
    borderRadius: 16,
    backgroundColor: theme.colors.white,
    boxShadow: '0 4px 20px rgba(0, 0, 0, 0.25)',
  },
  percent: { color: theme.colors.dusky, fontFamily: theme.fonts.bold },
});
