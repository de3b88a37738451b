import { useEffect, useEffectEvent } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import {
  Button,
  centeredContent,
  FileList,
  FormScene,
  Icon,
  LightBoxModal,
  ListItem,
  PressArea,
  RecordList,
  SceneFrame,
  Text,
  TextInput,
  useFileViewer,
  useLoadFailure,
} from '@/components';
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

type Props = { booking: Booking };
type Row = { id: number; position: number; expense: Expense; booking: Booking };

const renderRow = (row: Row) => <ExpenseRow {...row} />;

/** The expenses that an interpreter has reported for a booking, with their status. */
export function BookingExpenses({ booking }: Props) {
  const { getExpenses } = useActions(bookings);
  const { expenses, isLoaded, isFetching } = useStore(({ bookings: state }) => ({
    expenses: state.expenses,
    isLoaded: state.expensesOf === booking.id,
    isFetching: state.isFetching,
  }));
  const load = () => void getExpenses(booking.id);
  const start = useEffectEvent(load);
  useEffect(() => start(), [booking.id]);
  const failure = useLoadFailure('BOOKING_GET_EXPENSES');

  const toRow = (expense: Expense, index: number): Row => ({
    id: expense.id,
    position: index + 1,
    expense,
    booking,
  });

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

/** One reported expense. It can be changed until the agency has approved or rejected it. */
export function SingleExpense({ booking, expense: opened, title }: SingleExpenseProps) {
  // Prefer the latest record from the store: its attachments can be deleted while this dialog is
  // open.
  const stored = useStore((state) => state.bookings.expenses.find(({ id }) => id === opened.id));
  const expense = stored ?? opened;
  const { data: purpose } = useLoaded(
    async () => (await BookingApi.expenseTypes()).find(({ id }) => id === expense.type_id)?.name,
  );
  const { data: issueId } = useLoaded(async () => {
    const { issues } = await BookingApi.getBookingById(booking.id);
    return issues?.find(({ entity_id }) => entity_id === expense.id)?.id;
  });
  const { isOpening, open } = useFileViewer();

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

// Doesn't use the theme's green, which is too light to read on white.
const statusColors: Partial<Record<Expense['status'], string>> = {
  [ExpenseStatus.approved]: '#2f7d32',
  [ExpenseStatus.rejected]: theme.textColor.danger,
};

const statusName = ({ status }: Expense) => get(String(status).toUpperCase());
const statusColor = ({ status }: Expense) => statusColors[status] ?? theme.colors.dusky;

const modes = ['Car', 'Public Transport', 'Taxi'];

/**
 * A mock-up of one form for the journey and its expenses, which both have forms of their own now.
 * No screen opens it, and it saves nothing.
 */
export const TransportAndExpenses = () => (
  <SceneFrame>
    <ScrollView contentContainerStyle={styles.page}>
      <Text tag="h3" role="heading" style={styles.text}>
        How did you get to the session address?
      </Text>
      {modes.map((name, index) => (
        <Button
          key={name}
          noMargin
          size="large"
          title={name}
          color={index === 0 ? 'lightPrimary' : 'light'}
          textColor={index === 0 ? 'primary' : 'dark'}
          containerStyle={index === 0 && styles.chosen}
        />
      ))}
      <Text tag="h3" role="heading" style={[styles.text, styles.next]}>
        Expense related to the transport
      </Text>
      <Text style={styles.text}>Expense Amount</Text>
      <View style={styles.transportAndExpensesRow}>
        <View style={styles.field}>
          <TextInput type="placeholder" label="" borderColor="blue" aria-label="Expense Amount" />
        </View>
        <Text style={styles.text}>kr</Text>
      </View>
      <Text style={styles.text}>Description</Text>
      <TextInput
        type="placeholder"
        label=""
        multiline
        borderColor="blue"
        aria-label="Description"
      />
    </ScrollView>
  </SceneFrame>
);

const styles = StyleSheet.create({
  row: { minHeight: 64, paddingHorizontal: 16 },
  name: { color: theme.colors.dusky, fontFamily: theme.fonts.medium },
  status: { fontStyle: 'italic' },
  line: { height: StyleSheet.hairlineWidth, backgroundColor: theme.colors.gray },
  edit: { flexDirection: 'row', alignItems: 'center', minHeight: 44, gap: 6 },
  editTitle: { color: theme.colors.white, fontFamily: theme.fonts.bold },
  card: { padding: 6, borderRadius: 14, backgroundColor: theme.colors.lightGrey },
  page: { ...centeredContent, padding: 16, gap: 10 },
  text: { color: theme.colors.primary },
  next: { marginTop: 16 },
  chosen: { borderWidth: 1, borderColor: theme.colors.primary },
  transportAndExpensesRow: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  field: { flex: 1 },
});
