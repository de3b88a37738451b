import { StyleSheet, View } from 'react-native';
import { Text } from '@/components';
import { theme } from '@/core/theme';
import { get } from '@/i18n';

export const KalmeoHeader = () => (
  <View style={styles.partner}>
    <Text fontSize={34} style={styles.logo}>
      Kalmeo
    </Text>
    <Text style={styles.text}>{get('FORM_INFO')}</Text>
  </View>
);

const { colors, fonts } = theme;

const styles = StyleSheet.create({
  partner: { alignItems: 'center' },
  logo: {
    height: 50,
    marginVertical: 40,
    lineHeight: 50,
    color: colors.dusky,
    fontFamily: fonts.bold,
  },
  text: { color: colors.darkGray, fontFamily: fonts.regular, textAlign: 'center' },
});
