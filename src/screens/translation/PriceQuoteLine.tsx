import { StyleSheet, View } from 'react-native';
import { Text } from '@/components';
import { theme } from '@/core/theme';
import { get } from '@/i18n';

type Props = {
  first?: string;
  second?: string | number;
  /** Per cent. */
  extra?: number;
  price?: number;
  sign?: string;
  unit?: string;
};

export const PriceQuoteLine = ({
  first,
  second,
  extra = 0,
  price = 0,
  sign = '→',
  unit = 'kr',
}: Props) => (
  <View style={styles.line}>
    <Text style={styles.what}>{[first, sign, second].filter(Boolean).join(' ')}</Text>
    {!!extra && <Text style={styles.extra}>{`${extra}% ${get('EXTRA')}`}</Text>}
    <Text style={styles.price}>{`${price} ${unit}`.trim()}</Text>
  </View>
);

const { colors, fonts } = theme;

const styles = StyleSheet.create({
  line: { flexDirection: 'row', gap: 12 },
  what: { flex: 1, color: colors.darkGray },
  extra: { color: colors.darkGray },
  price: { color: colors.dusky, fontFamily: fonts.medium },
});
