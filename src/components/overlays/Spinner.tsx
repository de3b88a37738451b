import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { theme } from '@/core/theme';
import { get } from '@/i18n';

/** The spinner that lies over its whole surroundings, so that nothing under it is pressed meanwhile. */
export const Spinner = ({ visible }: { visible: boolean }) =>
  visible ? (
    <View role="progressbar" aria-label={get('LOADING')} style={styles.cover}>
      <View style={styles.box}>
        <ActivityIndicator size="large" color={theme.colors.primary} />
      </View>
    </View>
  ) : null;

const styles = StyleSheet.create({
  cover: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
  box: {
    padding: 18,
    borderRadius: 16,
    backgroundColor: theme.colors.white,
    boxShadow: '0 4px 20px rgba(0, 0, 0, 0.25)',
  },
});
