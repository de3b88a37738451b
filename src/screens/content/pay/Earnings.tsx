import { useCallback, useEffect, useEffectEvent, useRef, useState, type ReactNode } from 'react';
import {
  StyleSheet,
  useWindowDimensions,
  View,
  type HostInstance,
  type ScrollViewInstance,
} from 'react-native';
import {
  BusySpinner,
  Button,
  MAX_CONTENT_WIDTH,
  centeredContent,
  EmptyState,
  Icon,
  LightBoxModal,
  LoadFailure,
  PartFailure,
  PressArea,
  RecordList,
  RefreshFrame,
  SceneFrame,
  Text,
  useLoadFailure,
} from '@/components';
import { Config } from '@/core/config';
import { dateText, dayjs } from '@/core/dates';
import { hasFields } from '@/core/hasFields';
import { theme } from '@/core/theme';
import { get, type TextKey } from '@/i18n';
import { BookingApi } from '@/store/bookings/services';
import { useActions, useStore } from '@/store/kit';
import { user } from '@/store/user';
import type { Payroll } from '@/store/user/records';
import { Chart, type ChartPoint } from './Chart';

const noPayrolls: Payroll[] = [];

/**
 * Formats positive amounts with two decimals. Returns zero, negative and missing amounts unchanged.
 */
const handleFigures = (amount?: number | null) =>
  Number(amount) > 0 ? Number(amount).toFixed(2) : (amount ?? '');
const formatKronor = (amount?: number | null) => `${handleFigures(amount)} kr`;

const monthName = (month: string) => dateText(month, 'MMM YYYY').toUpperCase();

/** The interpreter's payments by month, with a chart and totals. */
export const Earnings = () =>
  Config.EARNINGS === 'false' ? (
    <SceneFrame>
      <EmptyState icon="construct-outline" text={get('EARNING_UNDER_CONSTRUCTION')} />
    </SceneFrame>
  ) : (
    <Payments />
  );

function Payments() {
  const { payrolls, total, isLoaded, isLoading } = useStore(({ user: { payrolls, loading } }) => ({
    payrolls: payrolls.data?.payrolls ?? noPayrolls,
    total: payrolls.meta?.total,
    isLoaded: hasFields(payrolls),
    isLoading: loading,
  }));
  const { getPayroll, getPayrollPDF } = useActions(user);
  const [totalCount, loadTotalCount] = useCount(BookingApi.bookingsSinceStarted);
  const [monthCount, loadMonthCount] = useCount(BookingApi.bookingsCurrentMonth);
  const failure = useLoadFailure('USER_GET_PAYROLL');
  const fetchData = () => {
    getPayroll();
    loadTotalCount();
    loadMonthCount();
  };
  const fetchFirst = useEffectEvent(fetchData);
  useEffect(() => fetchFirst(), []);

  const [activeMonth, setActiveMonth] = useState(() => dayjs().format('YYYY-MM'));
  const page = useRef<ScrollViewInstance>(null);
  const content = useRef<HostInstance>(null);
  const rows = useRef(new Map<string, HostInstance>());
  const showMonth = ({ month }: ChartPoint) => {
    setActiveMonth('');
    // Closing the open row moves the rows below it: measure the position afterwards.
    setTimeout(() => {
      const row = rows.current.get(month);
      if (!row || !content.current) return;
      row.measureLayout(content.current, (_x, y) => page.current?.scrollTo({ y: y - 100 }));
      setActiveMonth(month);
    }, 100);
  };

  const { width, height } = useWindowDimensions();
  const chartHeight = Math.max(220, height * 0.4);
  const isMissing = failure !== undefined && !payrolls.length;
  return (
    <RefreshFrame
      page={page}
      isRefreshing={isLoading}
      onRefresh={fetchData}
      over={<BusySpinner when={(state) => state.user.loading} />}
    >
      <View ref={content} collapsable={false}>
        <View accessible style={[styles.band, { minHeight: height * 0.28 }]}>
          <Text fontSize={34} style={styles.total}>
            {isLoaded && !isMissing ? `${handleFigures(total ?? 0)} kr` : '–'}
          </Text>
          <Text tag="h3" style={styles.caption}>
            {get('TOTAL_EARNINGS')}
          </Text>
        </View>
        <View style={styles.page}>
          <View style={[styles.chart, { minHeight: chartHeight }]}>
            {payrolls.length ? (
              <Chart
                width={Math.min(width, MAX_CONTENT_WIDTH) - 50}
                height={chartHeight}
                data={chartPoints(payrolls)}
                onPressInEvent={showMonth}
              />
            ) : isMissing ? (
              <LoadFailure reason={failure} onRetry={fetchData} />
            ) : (
              isLoaded && <EmptyState icon="cash-outline" text={get('NO_DATA')} />
            )}
          </View>
          {failure !== undefined && !isMissing && <PartFailure onRetry={fetchData} />}
          <View style={[styles.counts, { minHeight: height * 0.2 }]}>
            <Count total={totalCount} caption="TOTAL_NUM_BOOKINGS" />
            <Count total={monthCount} caption="COMPLETED_BOOKING_CURR_MONTH" />
          </View>
          {payrolls.length > 0 && (
            <View>
              <View style={styles.headings}>
                <Text style={styles.label}>{get('MONTH_YEAR')}</Text>
                <Text style={styles.label}>{get('EARNING')}</Text>
              </View>
              {latestFirst(payrolls).map((payroll) => {
                const { id, month, is_daily_preview } = payroll;
                return (
                  <View
                    key={id}
                    collapsable={false}
                    ref={(row) => {
                      if (row) rows.current.set(month, row);
                      else rows.current.delete(month);
                    }}
                  >
                    <PayRow
                      title={monthName(month)}
                      tag={is_daily_preview === 1 ? get('PREVIEW') : undefined}
                      payroll={payroll}
                      isOpen={month === activeMonth}
                      onPress={() => setActiveMonth(month === activeMonth ? '' : month)}
                    >
                      <Button
                        round
                        textColor="light"
                        iconName="download-outline"
                        iconSize={20}
                        title={get('DOWNLOAD')}
                        onPress={() => void getPayrollPDF(payroll)}
                        containerStyle={styles.download}
                      />
                    </PayRow>
                  </View>
                );
              })}
            </View>
          )}
        </View>
      </View>
    </RefreshFrame>
  );
}

/**
 * Returns the number of bookings that the request `ask` finds, and the function that loads it. The
 * number is a dash while it is unknown, also after a failure.
 */
function useCount(ask: typeof BookingApi.bookingsSinceStarted) {
  const [total, setTotal] = useState<number | '–'>('–');
  const load = () =>
    void ask()
      .then(({ meta }) => setTotal(meta.pagination.total))
      .catch(() => setTotal('–'));
  return [total, load] as const;
}

/** Newest month first; within a month, the last payment first. */
const latestFirst = (payrolls: Payroll[]) =>
  [...payrolls].reverse().sort((a, b) => String(b.month).localeCompare(String(a.month)));

/** The chart's bars: the first payment of each month, from 11 months ago to next month. */
const chartPoints = (payrolls: Payroll[]): ChartPoint[] =>
  Array.from({ length: 13 }, (_, index) =>
    dayjs()
      .startOf('month')
      .add(index - 11, 'months')
      .format('YYYY-MM'),
  ).flatMap((month) => {
    const payroll = payrolls.find((each) => each.month === month);
    if (!payroll) return [];
    const name = dateText(payroll.payment_date, 'MMM\nYY').toUpperCase();
    return [{ v: Number(payroll.gross_salary) || 0, name, month }];
  });

const Count = ({ total, caption }: { total: number | string; caption: TextKey }) => (
  <View accessible style={styles.count}>
    <Text tag="h1" style={styles.number}>
      {total}
    </Text>
    <Text style={styles.value}>{get('RESERVATION')}</Text>
    <Text style={styles.label}>{get(caption)}</Text>
  </View>
);

type PayRowProps = {
  title: string;
  tag?: string;
  payroll: Payroll;
  isOpen: boolean;
  onPress: () => void;
  /** Rendered in the open row, below the payment's details. */
  children: ReactNode;
};

const PayRow = ({ title, tag, payroll, isOpen, onPress, children }: PayRowProps) => (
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

type DetailProps = { icon: string; label: TextKey; value?: string | number | null };

const Detail = ({ icon, label, value }: DetailProps) => (
  <View accessible style={styles.detail}>
    <Icon name={icon} size={20} color={theme.colors.primary} />
    <View style={styles.fact}>
      <Text style={styles.label}>{get(label)}</Text>
      <Text style={styles.value}>{value}</Text>
    </View>
  </View>
);

/** The payments as a simple list, with their ids. */
export function EarningsList() {
  const { payrolls, isLoading } = useStore(({ user: { payrolls, loading } }) => ({
    payrolls: payrolls.data?.payrolls ?? noPayrolls,
    isLoading: loading,
  }));
  const { getPayroll, getPayrollPDF } = useActions(user);
  const failure = useLoadFailure('USER_GET_PAYROLL');
  const [activeId, setActiveId] = useState(0);
  const loadFirst = useEffectEvent(() => void (!payrolls.length && getPayroll()));
  useEffect(() => loadFirst(), []);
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

const { colors, fonts, textColor, borderColors } = theme;
/** How many pixels of the chart cover the coloured band with the total above it. */
const OVERLAP = 90;

const styles = StyleSheet.create({
  band: {
    alignItems: 'center',
    justifyContent: 'center',
    paddingTop: 16,
    paddingHorizontal: 16,
    paddingBottom: OVERLAP + 16,
    backgroundColor: colors.primary,
  },
  total: { textAlign: 'center', color: textColor.light, fontFamily: fonts.bold },
  caption: { textAlign: 'center', color: textColor.light },
  page: {
    ...centeredContent,
    marginTop: -OVERLAP,
    paddingHorizontal: 16,
    paddingBottom: 32,
    gap: 16,
  },
  chart: {
    alignItems: 'center',
    borderRadius: 14,
    backgroundColor: colors.white,
    boxShadow: '0 2px 12px rgba(0, 0, 0, 0.15)',
  },
  counts: { flexDirection: 'row', gap: 12 },
  count: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    padding: 14,
    borderRadius: 14,
    backgroundColor: colors.lightGrey,
  },
  number: { color: colors.primary, fontFamily: fonts.bold },
  headings: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    paddingHorizontal: 14,
    paddingBottom: 6,
  },
  label: { textAlign: 'center', color: colors.darkGray },
  value: { color: colors.dusky, fontFamily: fonts.bold },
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
  // Values that are too long wrap below their label.
  fact: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between' },
  download: { alignSelf: 'flex-end' },
  attachment: {
    alignSelf: 'flex-end',
    alignItems: 'center',
    justifyContent: 'center',
    width: 48,
    height: 48,
    borderRadius: 24,
    backgroundColor: colors.primary,
  },
});
