/*
 * Lists the payslips in a light box, each as a row that opens to show its details and a download
 * button. It reads the same store data as the earnings page, so it requests payslips only if none
 * are there yet; pulling the list down requests them again. The id of the open row is local state,
 * and the row renderer depends on it.
 */
import { useCallback, useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet } from 'react-native';
import {
  BusySpinner,
  Icon,
  LightBoxModal,
  PressArea,
  RecordList,
  SceneFrame,
  useLoadFailure,
} from '@/components';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { useActions, useStore } from '@/store/kit';
import { user } from '@/store/user';
import type { Payroll } from '@/store/user/records';
import { Detail, PayRow } from './PayRow';

/**
 * A constant fallback, so that the list gets the same empty array on each render.
 */
const noPayrolls: Payroll[] = [];

export function EarningsList() {
  const { payrolls, isLoading } = useStore(({ user: { payrolls, loading } }) => ({
    payrolls: payrolls.data?.payrolls ?? noPayrolls,
    isLoading: loading,
  }));
  const { getPayroll, getPayrollPDF } = useActions(user);
  const failure = useLoadFailure('USER_GET_PAYROLL');
  // One id is kept, so opening a payslip closes the one before it.
  const [activeId, setActiveId] = useState(0);
  // Reads the payslips as they are on mount. `void` discards the action's result, which the effect
  // would otherwise return to React as if it were a cleanup function.
  const loadFirst = useEffectEvent(() => void (!payrolls.length && getPayroll()));
  useEffect(() => loadFirst(), []);
  // The function changes with `activeId`, which tells the list that its rows look different now.
  // Without that dependency, rows would go on comparing with an old id. Pressing the open row sets
  // the same id again, so it stays open.
  const renderPayroll = useCallback(
    (payroll: Payroll) => (
      <PayRow
        title={payroll.month}
        payroll={payroll}
        isOpen={payroll.id === activeId}
        onPress={() => setActiveId(payroll.id)}
      >
        <Detail icon="pricetag-outline" label="PAYMENT_ID" value={payroll.id} />
        <PressArea
          accessibilityLabel={get('DOWNLOAD')}
          onPress={() => void getPayrollPDF(payroll)}
          style={styles.attachment}
        >
          <Icon name="attach" size={24} color={theme.colors.white} />
        </PressArea>
      </PayRow>
    ),
    [activeId, getPayrollPDF],
  );
  return (
    <LightBoxModal>
      <SceneFrame>
        <RecordList
          items={payrolls}
          renderItem={renderPayroll}
          isLoading={isLoading}
          onRefresh={getPayroll}
          error={failure}
          emptyText={get('NO_DATA')}
          emptyIcon="cash-outline"
        />
        <BusySpinner when={(state) => state.user.loading} />
      </SceneFrame>
    </LightBoxModal>
  );
}

/**
 * A radius of half the 48 point side makes the button a circle.
 */
const styles = StyleSheet.create({
  attachment: {
    alignSelf: 'flex-end',
    alignItems: 'center',
    justifyContent: 'center',
    width: 48,
    height: 48,
    borderRadius: 24,
    backgroundColor: theme.colors.primary,
  },
});
