import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { FileList, Icon, PressArea, Text, useFileViewer } from '@/components';
import { ExpenseStatus } from '@/core/constants';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { Booking, Expense } from '@/store/bookings/records';
import { BookingApi } from '@/store/bookings/services';
import { notesOf, statusColor, statusName } from './expenseTexts';
import { perRecord } from './perRecord';
import { ReportFrame } from './ReportFrame';

type Props = { booking: Booking; expense: Expense; title?: string };

/** One expense as it was reported. As long as nobody has decided on it, it can be changed. */
export const SingleExpense = perRecord(function SingleExpense({ booking, expense, title }: Props) {
  const purpose = useExtra(
    async () => (await BookingApi.expenseTypes()).find(({ id }) => id === expense.type_id)?.name,
  );
  const issueId = useExtra(async () => {
    const { issues } = await BookingApi.getBookingById(booking.id);
    return issues?.find(({ entity_id }) => entity_id === expense.id)?.id;
  });
  const { isOpening, open } = useFileViewer();
  const notes = notesOf(expense);

  return (
    <ReportFrame
      title={title}
      isBusy={isOpening}
      renderRightBarButtonItem={() =>
        expense.status === ExpenseStatus.pending && (
          <PressArea
            onPress={() => Router.open('reportExpense', { booking, expense })}
            style={styles.edit}
          >
            <Icon name="pencil" size={18} color={theme.colors.white} />
            <Text style={styles.editTitle}>{get('EDIT')}</Text>
          </PressArea>
        )
      }
    >
      <View style={styles.card}>
        <Fact
          icon="information-circle-outline"
          label="STATUS"
          value={statusName(expense)}
          color={statusColor(expense)}
        />
        {issueId && <Fact icon="pricetag-outline" label="ID" value={issueId} />}
        <Fact icon="list-outline" label="COST_PURPOSE" value={purpose ?? expense.type_id} />
        <Fact icon="cash-outline" label="AMOUNT" value={expense.amount} />
        <Fact icon="calculator-outline" label="VAT" value={expense.vat_amount} />
        {!!notes && <Fact icon="chatbox-ellipses-outline" label="COMMENT" value={notes} />}
      </View>
      {!!expense.attachments?.length && <FileList files={expense.attachments} onOpen={open} />}
    </ReportFrame>
  );
});

/** What is only an extra: it comes when it comes, and without it the screen says less. */
function useExtra<Value>(find: () => Promise<Value | undefined>) {
  const [found, setFound] = useState<Value>();
  const start = useEffectEvent(() => void find().then(setFound, () => {}));
  useEffect(() => start(), []);
  return found;
}

type FactProps = { icon: string; label: string; value: string | number; color?: string };

const Fact = ({ icon, label, value, color = theme.colors.dusky }: FactProps) => (
  <View accessible style={styles.fact}>
    <Icon name={icon} size={28} color={theme.colors.darkGray} />
    <View style={styles.words}>
      <Text tag="h3" style={[styles.value, { color }]}>
        {String(value)}
      </Text>
      <Text tag="h5" style={styles.label}>
        {get(label)}
      </Text>
    </View>
  </View>
);

const styles = StyleSheet.create({
  edit: { flexDirection: 'row', alignItems: 'center', minHeight: 44, gap: 6 },
  editTitle: { color: theme.colors.white, fontFamily: theme.fonts.bold },
  card: { paddingVertical: 6, borderRadius: 14, backgroundColor: theme.colors.lightGrey },
  fact: { flexDirection: 'row', alignItems: 'center', gap: 14, padding: 14 },
  words: { flex: 1 },
  value: { fontFamily: theme.fonts.medium },
  label: { color: theme.colors.darkGray },
});
