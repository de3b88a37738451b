/*
 * Draws one payslip as a pressable heading with its amount and, when open, the details below it.
 * The row holds no state: its parent decides which one is open and reacts to the press, and passes
 * whatever should follow the standard details as children. The exported helpers for amounts and
 * labelled values are shared with the screens around it.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon, PressArea, Text } from '@/components';
import { theme } from '@/core/theme';
import { get, type TextKey } from '@/i18n';
import type { Payroll } from '@/store/user/records';

/** Formats positive amounts with two decimals, and leaves all others unchanged. */
export const handleFigures = (amount?: number | null) =>
  Number(amount) > 0 ? Number(amount).toFixed(2) : (amount ?? '');
/**
 * Adds the currency to the figure: 1234.5 gives '1234.50 kr', while 0 stays '0 kr', without
 * decimals.
 */
export const formatKronor = (amount?: number | null) => `${handleFigures(amount)} kr`;

type Props = {
  title: string;
  /**
   * A short mark beside the title, such as the one for a preview. Without it, nothing is drawn and
   * the spoken label skips it.
   */
  tag?: string;
  payroll: Payroll;
  /**
   * Set by the parent, so a press changes nothing here unless `onPress` leads to a new value.
   */
  isOpen: boolean;
  onPress: () => void;
  /** Shown below the details when the row is open. */
  children: ReactNode;
};

/**
 * The heading is read as one label, for example 'MAR 2024, 1234.50 kr'; `filter` drops a missing
 * tag, so no empty part is left between the commas. Details and children are mounted only while
 * the row is open.
 */
export const PayRow = ({ title, tag, payroll, isOpen, onPress, children }: Props) => (
  <View style={[styles.row, isOpen && styles.open]}>
    <PressArea
      accessibilityLabel={[title, tag, formatKronor(payroll.gross_salary)]
        .filter(Boolean)
        .join(', ')}
      aria-expanded={isOpen}
      onPress={onPress}
      style={styles.head}
    >
      <View style={styles.title}>
        <Text tag="h3" style={styles.month}>
          {title}
        </Text>
        {tag && (
          <Text tag="h6" style={styles.tag}>
            {tag}
          </Text>
        )}
      </View>
      <Text style={styles.value}>{formatKronor(payroll.gross_salary)}</Text>
      <Icon name={isOpen ? 'chevron-up' : 'chevron-down'} size={18} color={theme.colors.iron} />
    </PressArea>
    {isOpen && (
      <View style={styles.details}>
        <Detail icon="cash-outline" label="AMOUNT" value={handleFigures(payroll.gross_salary)} />
        <Detail icon="calendar-outline" label="DATE_ISSUED" value={payroll.payment_date} />
        {children}
      </View>
    )}
  </View>
);

/**
 * `label` is a text key that `Detail` translates, whereas `value` is shown exactly as given, so
 * callers format it first.
 */
type DetailProps = { icon: string; label: TextKey; value?: string | number | null };

export const Detail = ({ icon, label, value }: DetailProps) => (
  <View accessible style={styles.detail}>
    <Icon name={icon} size={20} color={theme.colors.primary} />
    <View style={styles.fact}>
      <Text style={styles.label}>{get(label)}</Text>
      <Text style={styles.value}>{value}</Text>
    </View>
  </View>
);

const { colors, fonts, borderColors } = theme;

/**
 * An open row makes its border transparent instead of removing it. The border keeps its width, so
 * the rows below don't shift by that point.
 */
const styles = StyleSheet.create({
  row: { borderBottomWidth: 1, borderColor: borderColors.light },
  open: { borderRadius: 14, borderColor: colors.transparent, backgroundColor: colors.lightGrey },
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 56,
    paddingHorizontal: 14,
    paddingVertical: 8,
    gap: 10,
  },
  title: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
  month: { color: colors.dusky, fontFamily: fonts.bold },
  tag: {
    paddingHorizontal: 8,
    paddingVertical: 2,
    borderRadius: 8,
    overflow: 'hidden',
    color: colors.dusky,
    backgroundColor: colors.warning,
  },
  details: { paddingHorizontal: 14, paddingBottom: 14, gap: 12 },
  detail: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  fact: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between' },
  label: { textAlign: 'center', color: colors.darkGray },
  value: { color: colors.dusky, fontFamily: fonts.bold },
});
