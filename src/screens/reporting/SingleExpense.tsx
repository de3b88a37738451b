/*
 * Shows a reported expense as a card of rows, with its attachments below. The booking and the
 * expense arrive as props and are drawn at once, while two lookups started after mounting add the
 * name of the expense type and the id of the issue that belongs to the expense. Neither lookup
 * holds the screen back or reports a failure. A pending expense also gets a button that passes the
 * same two records on to the form for changing it.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { FileList, Icon, PressArea, Text, useFileViewer } from '@/components';
import { ExpenseStatus } from '@/core/constants';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { Row, rowStyles } from '@/screens/bookings/details/sections/parts';
import type { Booking, Expense } from '@/store/bookings/records';
import { BookingApi } from '@/store/bookings/services';
import { notesOf, statusColor, statusName } from './expenseTexts';
import { perRecord } from './perRecord';
import { ReportFrame } from './ReportFrame';

type Props = { booking: Booking; expense: Expense; title?: string };

/** One expense as it was reported. As long as nobody has decided on it, it can be changed. */
export const SingleExpense = perRecord(function SingleExpense({ booking, expense, title }: Props) {
  // An unknown type, a failed request and a request still under way all leave this undefined. The
  // row then shows the bare `type_id`, such as "4", so it is never blank.
  const purpose = useExtra(
    async () => (await BookingApi.expenseTypes()).find(({ id }) => id === expense.type_id)?.name,
  );
  // The expense carries no issue id of its own, so the booking is fetched again and its issues are
  // matched by `entity_id`. Until one is found, the ID row has an empty title.
  const issueId = useExtra(async () => {
    const { issues } = await BookingApi.getBookingById(booking.id);
    return issues?.find(({ entity_id }) => entity_id === expense.id)?.id;
  });
  const { isOpening, open } = useFileViewer();

  // The length of the attachments is turned into a boolean, because React Native would try to draw
  // a bare 0 outside a Text and fail.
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
        <Row icon="information-circle-outline" subTitle={get('STATUS')}>
          <Text style={[rowStyles.title, { color: statusColor(expense) }]}>
            {statusName(expense)}
          </Text>
        </Row>
        <Row icon="pricetag-outline" title={issueId ? String(issueId) : ''} subTitle={get('ID')} />
        <Row
          icon="list-outline"
          title={purpose ?? String(expense.type_id)}
          subTitle={get('COST_PURPOSE')}
        />
        <Row icon="cash-outline" title={String(expense.amount)} subTitle={get('AMOUNT')} />
        <Row icon="calculator-outline" title={String(expense.vat_amount)} subTitle={get('VAT')} />
        <Row icon="chatbox-ellipses-outline" title={notesOf(expense)} subTitle={get('COMMENT')} />
      </View>
      {!!expense.attachments?.length && <FileList files={expense.attachments} onOpen={open} />}
    </ReportFrame>
  );
});

/** What is only an extra: it comes when it comes, and without it the screen says less. */
function useExtra<Value>(find: () => Promise<Value | undefined>) {
  // Undefined stands for waiting, failed and not found alike, so callers need one fallback for all
  // three.
  const [found, setFound] = useState<Value>();
  // The empty second handler swallows a rejection, which would otherwise surface as unhandled.
  // `void` drops the promise, so the effect below returns nothing that React could take for a
  // cleanup function.
  const start = useEffectEvent(() => void find().then(setFound, () => {}));
  // Runs once per mount. `find` is a new function on each render, so listing it as a dependency
  // would repeat the request after every render.
  useEffect(() => start(), []);
  return found;
}

const styles = StyleSheet.create({
  edit: { flexDirection: 'row', alignItems: 'center', minHeight: 44, gap: 6 },
  editTitle: { color: theme.colors.white, fontFamily: theme.fonts.bold },
  card: { padding: 6, borderRadius: 14, backgroundColor: theme.colors.lightGrey },
});
