/*
 * Lists a booking's expenses and shows the details of a single one. The list is loaded into the
 * store when it opens, when the booking changes, on a pull to refresh and on return to this scene.
 * Pressing a row opens the `singleExpense` scene with the booking and the expense, and a pending
 * expense can be opened in a form from its details. The store holds the expenses of one booking at
 * a time, so the list checks whose they are, and the details look up their record again by id.
 */
import { useEffect, useEffectEvent } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  FileList,
  FormScene,
  Icon,
  LightBoxModal,
  ListItem,
  PressArea,
  RecordList,
  SceneFrame,
  Text,
  useFileViewer,
  useLoadFailure,
  useOnReturn,
} from '@/components';
import { AppStore } from '@/core/appStore';
import { ExpenseStatus } from '@/core/constants';
import { logAction } from '@/core/logAction';
import { Router } from '@/core/router';
import { writtenText } from '@/core/serverValues';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { Detail, rowStyles } from '@/screens/bookings/details/sections/parts';
import { bookings } from '@/store/bookings';
import type { Booking, Expense } from '@/store/bookings/records';
import { BookingApi } from '@/store/bookings/services';
import { useLoaded } from '@/store/kit/useLoaded';
import { useActions, useStore } from '@/store/kit/useStore';

type Row = { id: number; position: number; expense: Expense; booking: Booking };

/**
 * Defined outside the component so that the list gets the same function on every render.
 */
const renderRow = (row: Row) => <ExpenseRow {...row} />;

export function BookingExpenses({ booking }: { booking: Booking }) {
  const { getExpenses } = useActions(bookings);
  // `expensesOf` tells which booking the stored expenses belong to. Without this comparison, the
  // list would briefly show those of the booking opened before.
  const { expenses, isLoaded, isFetching } = useStore(({ bookings: state }) => ({
    expenses: state.expenses,
    isLoaded: state.expensesOf === booking.id,
    isFetching: state.isFetching,
  }));
  const load = () => void getExpenses(booking.id);
  // Lets the effect call the current `load` while depending on the booking's id alone. With `load`
  // as a dependency, which is new on each render, it would request the expenses again and again.
  const start = useEffectEvent(load);
  useEffect(() => start(), [booking.id]);
  // With `isReload`, a failure opens no message: a form may cover this list.
  useOnReturn(() => {
    AppStore.dispatch({ type: 'BOOKING_GET_EXPENSES', payload: booking.id, isReload: true });
  });
  const failure = useLoadFailure('BOOKING_GET_EXPENSES');

  // The position is what the user sees as the expense's name, counted from 1 in list order. The id
  // identifies the record.
  const toRow = (expense: Expense, index: number): Row => ({
    id: expense.id,
    position: index + 1,
    expense,
    booking,
  });

  // Before the first request starts, nothing is fetching and nothing is loaded. This counts as
  // loading, as the list would otherwise claim that there are no expenses. After a failure the
  // loading state ends and the error is passed on instead.
  return (
    <LightBoxModal>
      <SceneFrame hideUrgentInfoBox hideChatBar>
        <RecordList
          items={isLoaded ? expenses.map(toRow) : []}
          renderItem={renderRow}
          isLoading={isFetching || (!isLoaded && !failure)}
          onRefresh={load}
          emptyText={get('NO_EXPENSES')}
          emptyIcon="receipt-outline"
          error={failure}
        />
      </SceneFrame>
    </LightBoxModal>
  );
}

function ExpenseRow({ position, expense, booking }: Row) {
  const open = () => {
    logAction('Open Expense Report', booking);
    Router.open('singleExpense', { booking, expense });
  };
  return (
    <ListItem
      onPress={open}
      accessibilityLabel={`${get('EXPENSE')} ${position}, ${statusName(expense)}`}
      listItemContainerStyle={styles.row}
      renderLeftComponent={() => (
        <Icon name="document-text-outline" size={28} color={theme.colors.primary} />
      )}
      renderTitleComponent={() => (
        <>
          <Text tag="h3" style={styles.name}>{`${get('EXPENSE')} ${position}`}</Text>
          <Text tag="h5" style={[styles.status, { color: statusColor(expense) }]}>
            {statusName(expense)}
          </Text>
        </>
      )}
      renderRightComponent={() => (
        <Icon name="chevron-forward" size={20} color={theme.colors.darkGray} />
      )}
      renderSeparatorComponent={() => <View style={styles.line} />}
    />
  );
}

type SingleExpenseProps = { booking: Booking; expense: Expense; title?: string };

export function SingleExpense({ booking, expense: opened, title }: SingleExpenseProps) {
  // The expense can be edited while this dialog is open: show the latest record.
  const latest = useStore((state) => state.bookings.expenses.find(({ id }) => id === opened.id));
  // The store may no longer hold this expense, for example once another booking's list is loaded.
  // The record passed in is then shown.
  const expense = latest ?? opened;
  // Until the name of the type is known, or if it isn't found, the details show the type's number.
  const { data: purpose } = useLoaded(
    async () => (await BookingApi.expenseTypes()).find(({ id }) => id === expense.type_id)?.name,
  );
  // The displayed ID is that of the booking's issue that refers to this expense, not the expense's
  // own id. It stays blank while no such issue is found.
  const { data: issueId } = useLoaded(async () => {
    const { issues } = await BookingApi.getBookingById(booking.id);
    return issues?.find(({ entity_id }) => entity_id === expense.id)?.id;
  });
  const { isOpening, open } = useFileViewer();

  // Only a pending expense gets the edit button. The form receives the latest record, so a second
  // edit starts from the result of the first.
  return (
    <FormScene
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
        <Detail icon="information-circle-outline" subTitle={get('STATUS')}>
          <Text style={[rowStyles.title, { color: statusColor(expense) }]}>
            {statusName(expense)}
          </Text>
        </Detail>
        <Detail
          icon="pricetag-outline"
          title={issueId ? String(issueId) : ''}
          subTitle={get('ID')}
        />
        <Detail
          icon="list-outline"
          title={purpose ?? String(expense.type_id)}
          subTitle={get('COST_PURPOSE')}
        />
        <Detail icon="cash-outline" title={String(expense.amount)} subTitle={get('AMOUNT')} />
        <Detail
          icon="calculator-outline"
          title={String(expense.vat_amount)}
          subTitle={get('VAT')}
        />
        <Detail
          icon="chatbox-ellipses-outline"
          title={writtenText(expense.notes)}
          subTitle={get('COMMENT')}
        />
      </View>
      {!!expense.attachments?.length && <FileList files={expense.attachments} onOpen={open} />}
    </FormScene>
  );
}

/**
 * Statuses without an entry, such as pending, get the default colour in `statusColor`.
 */
const statusColors: Partial<Record<Expense['status'], string>> = {
  // The theme's green is too light to read on white.
  [ExpenseStatus.approved]: '#2f7d32',
  [ExpenseStatus.rejected]: theme.textColor.danger,
};

/**
 * The status doubles as the key of its translation: "pending" is looked up as "PENDING".
 */
const statusName = ({ status }: Expense) => get(String(status).toUpperCase());
const statusColor = ({ status }: Expense) => statusColors[status] ?? theme.colors.dusky;

const styles = StyleSheet.create({
  row: { minHeight: 64, paddingHorizontal: 16 },
  name: { color: theme.colors.dusky, fontFamily: theme.fonts.medium },
  status: { fontStyle: 'italic' },
  line: { height: StyleSheet.hairlineWidth, backgroundColor: theme.colors.gray },
  edit: { flexDirection: 'row', alignItems: 'center', minHeight: 44, gap: 6 },
  editTitle: { color: theme.colors.white, fontFamily: theme.fonts.bold },
  card: { padding: 6, borderRadius: 14, backgroundColor: theme.colors.lightGrey },
});
