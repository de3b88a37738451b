import { LinearGradient } from 'expo-linear-gradient';
import { ScrollView, StyleSheet, View } from 'react-native';
import { Icon, PressArea, Text } from '@/components';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { DurationRow } from './DurationRow';
import type { OrderFormRecord } from './fields';
import { LanguageRow } from './LanguageRow';
import { LevelsRow } from './LevelsRow';

type Props = { form: OrderFormRecord; submit: () => void };

/** An interpreter at once: which language, how long, and go. */
export const EmergencyBooking = ({ form, submit }: Props) => (
  <LinearGradient colors={theme.backgroundLinearTwoColors} style={styles.page}>
    <ScrollView contentContainerStyle={styles.content}>
      <View style={styles.card}>
        <LanguageRow form={form} />
        <DurationRow form={form} />
        <LevelsRow form={form} />
      </View>
      <PressArea accessibilityLabel={get('BOOK_NOW')} onPress={submit} style={styles.go}>
        <View style={styles.round}>
          <Icon name="chevron-forward" size={64} color={theme.colors.primary} />
        </View>
        <Text tag="h2" style={styles.label}>
          {get('BOOK_NOW')}
        </Text>
      </PressArea>
    </ScrollView>
  </LinearGradient>
);

const { colors, fonts } = theme;

const styles = StyleSheet.create({
  page: { flex: 1 },
  content: { flexGrow: 1, justifyContent: 'space-evenly', padding: 16, gap: 24 },
  card: {
    width: '100%',
    maxWidth: 640,
    alignSelf: 'center',
    borderRadius: 14,
    overflow: 'hidden',
    backgroundColor: colors.white,
  },
  go: { alignSelf: 'center', alignItems: 'center', gap: 12 },
  round: {
    width: 128,
    height: 128,
    borderRadius: 64,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.white,
    boxShadow: '0 6px 24px rgba(0, 0, 0, 0.3)',
  },
  label: { color: colors.white, fontFamily: fonts.bold },
});
