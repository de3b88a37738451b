import { useEffect, useEffectEvent, useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  SceneFrame,
  Icon,
  LightBoxModal,
  ListItem,
  RecordList,
  Text,
  useLoadFailure,
} from '@/components';
import { logAction } from '@/core/logAction';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { bookings } from '@/store/bookings';
import type { Booking, Expense } from '@/store/bookings/records';
import { useActions, useStore } from '@/store/kit/useStore';
import { statusColor, statusName } from './expenseTexts';

type Props = { booking: Booking };
type Row = { id: number; position: number; expense: Expense };

/** What an interpreter has reported of a booking's expenses, and what became of it. */
export function BookingExpenses({ booking }: Props) {
  const { getExpenses } = useActions(bookings);
  const { expenses, isKnown, isFetching } = useStore(({ bookings: state }) => ({
    expenses: state.expenses,
    isKnown: state.expensesOf === booking.id,
    isFetching: state.isFetching,
  }));
  const load = () => void getExpenses(booking.id);
  const start = useEffectEvent(load);
  useEffect(() => start(), [booking.id]);
  const failure = useLoadFailure(isKnown, isFetching);

  const rows = useMemo(
    () =>
      (isKnown ? expenses : []).map((expense, index): Row => ({
        id: expense.id,
        position: index + 1,
        expense,
      })),
    [expenses, isKnown],
  );
  const renderRow = useMemo(
    () => (row: Row) => <ExpenseRow row={row} booking={booking} />,
    [booking],
  );

  return (
    <LightBoxModal>
      <SceneFrame hideUrgentInfoBox hideChatBar>
        <RecordList
          items={rows}
          renderItem={renderRow}
          isLoading={isFetching || (!isKnown && !failure)}
          onRefresh={load}
          emptyText={get('NO_EXPENSES')}
          emptyIcon="receipt-outline"
          error={failure}
        />
      </SceneFrame>
    </LightBoxModal>
  );
}

function ExpenseRow({ row: { position, expense }, booking }: { row: Row; booking: Booking }) {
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

const styles = StyleSheet.create({
  row: { minHeight: 64, paddingHorizontal: 16 },
  name: { color: theme.colors.dusky, fontFamily: theme.fonts.medium },
  status: { fontStyle: 'italic' },
  line: { height: StyleSheet.hairlineWidth, backgroundColor: theme.colors.gray },
});
