/*
 * Shows a worker's earnings: a total, a chart of recent months, two booking counts and a list of
 * payslips that open one at a time. Payslips and total come from the store, while the counts are
 * fetched straight from the API into local state. One function starts all three requests, and the
 * first load, a pull to refresh and the retry buttons share it. The chart and the list are linked
 * by the payslip's `month` string: pressing a chart point closes the open row, scrolls to the row
 * of that month and then opens it.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react';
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
  LoadFailure,
  PartFailure,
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
import { formatKronor, PayRow } from './PayRow';

/**
 * One shared array, so that the fallback keeps its identity each time the selector runs; a literal
 * `[]` there would be a new value every time.
 */
const noPayrolls: Payroll[] = [];

const monthName = (month: string) => dateText(month, 'MMM YYYY').toUpperCase();

/**
 * Just the exact text 'false' turns the scene off; an unset value or any other text shows it.
 * `Payments` is a component of its own, so its hooks and requests don't run while the scene is
 * off.
 */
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
  // Holds the reason of a failed payroll request. The two counts don't report here: they fall back
  // to a dash by themselves.
  const failure = useLoadFailure('USER_GET_PAYROLL');
  // The three requests run side by side and none waits for another, so each part of the page fills
  // in as its own answer arrives.
  const fetchData = () => {
    getPayroll();
    loadTotalCount();
    loadMonthCount();
  };
  // The effect below has no dependencies and so loads once on mount. The effect event lets it call
  // this function without listing it, though `fetchData` is created again on each render.
  const fetchFirst = useEffectEvent(fetchData);
  useEffect(() => fetchFirst(), []);

  const { page, content, rows, activeMonth, toggleMonth, showMonth } = useActiveMonth();
  const { width, height } = useWindowDimensions();
  // 40% of the window's height, but at least 220: a height of 800 gives 320, while 500 would give
  // 200 and so becomes 220.
  const chartHeight = Math.max(220, height * 0.4);
  // True if the request failed and there is nothing to show. The failure then takes the chart's
  // place, and the total is a dash. If payslips from an earlier load exist, they stay and a
  // smaller notice appears below the chart.
  const isMissing = failure !== undefined && !payrolls.length;
  return (
    <RefreshFrame
      scrollRef={page}
      isRefreshing={isLoading}
      onRefresh={fetchData}
      overlay={<BusySpinner when={(state) => state.user.loading} />}
    >
      <View ref={content} collapsable={false}>
        <View accessible style={[styles.band, { minHeight: height * 0.28 }]}>
          <Text fontSize={34} style={styles.total}>
            {isLoaded && !isMissing ? formatKronor(total ?? 0) : '–'}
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
                onPressInEvent={({ month }) => showMonth(month)}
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
                      // React passes null when the row goes away. Deleting the entry then keeps
                      // `rows` limited to mounted rows, which `showMonth` relies on before it
                      // measures one.
                      if (row) rows.current.set(month, row);
                      else rows.current.delete(month);
                    }}
                  >
                    <PayRow
                      title={monthName(month)}
                      tag={is_daily_preview === 1 ? get('PREVIEW') : undefined}
                      payroll={payroll}
                      isOpen={month === activeMonth}
                      onPress={() => toggleMonth(month)}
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

/** The month whose row is open, with the refs that are needed to scroll to a row. */
function useActiveMonth() {
  // Starts with the current month in the same 'YYYY-MM' form as a payslip's `month`, so that row
  // is open at first. If the month has no payslip, no row is open.
  const [activeMonth, setActiveMonth] = useState(() => dayjs().format('YYYY-MM'));
  const page = useRef<ScrollViewInstance>(null);
  const content = useRef<HostInstance>(null);
  const rows = useRef(new Map<string, HostInstance>());
  // Opens the row of a month and scrolls to it, for presses in the chart. Unlike `toggleMonth`, it
  // leaves the row open if it was open before.
  const showMonth = (month: string) => {
    setActiveMonth('');
    // Closing the open row moves the rows below it: measure the position afterwards.
    setTimeout(() => {
      // Looked up when the timer fires rather than before, as the list may have changed or the
      // scene may have closed in the meantime. Without a row, nothing scrolls or opens.
      const row = rows.current.get(month);
      if (!row || !content.current) return;
      // `y` is the row's distance from the top of the page's content, so it serves as a scroll
      // position. Subtracting 100 leaves some space above the row: a row at 640 scrolls the page
      // to 540.
      row.measureLayout(content.current, (_x, y) => page.current?.scrollTo({ y: y - 100 }));
      // Opening the row comes last. It grows downwards, so the position of its top that was just
      // measured still holds.
      setActiveMonth(month);
    }, 100);
  };
  const toggleMonth = (month: string) => setActiveMonth(month === activeMonth ? '' : month);
  return { page, content, rows, activeMonth, toggleMonth, showMonth };
}

/**
 * Returns the total in the response of `fetchPage`, or a dash until it is loaded, and a function to
 * load it.
 */
function useCount(fetchPage: typeof BookingApi.bookingsSinceStarted) {
  const [total, setTotal] = useState<number | '–'>('–');
  // While a reload runs, the former number stays. A failure puts the dash back, so an outdated
  // number isn't taken for a fresh one. Errors end here, and callers have nothing to catch.
  const load = () =>
    void fetchPage()
      .then(({ meta }) => setTotal(meta.pagination.total))
      .catch(() => setTotal('–'));
  return [total, load] as const;
}

/**
 * Works on a copy, as `reverse` and `sort` change an array in place and this one belongs to the
 * store. The sort is stable, so after the reversal payslips of the same month appear with the
 * later one in the source first: months 01, 02a, 02b become 02b, 02a, 01.
 */
const latestFirst = (payrolls: Payroll[]) =>
  [...payrolls].reverse().sort((a, b) => String(b.month).localeCompare(String(a.month)));

/** One point for each month with a payslip, from 11 months ago to next month. */
const chartPoints = (payrolls: Payroll[]): ChartPoint[] => {
  // Index 0 is 11 months ago, index 11 the current month and index 12 the next one, hence 13
  // entries. In March 2024 they run from 2023-04 to 2024-04.
  const first = dayjs().startOf('month').subtract(11, 'months');
  const months = Array.from({ length: 13 }, (_, index) =>
    first.add(index, 'months').format('YYYY-MM'),
  );
  // A month without a payslip yields an empty array, which `flatMap` drops, so the chart gets no
  // gap or zero for it. If a month has several payslips, the first one in the source's order
  // supplies the point.
  return months.flatMap((month) => {
    const payroll = payrolls.find((each) => each.month === month);
    if (!payroll) return [];
    const name = dateText(payroll.payment_date, 'MMM\nYY').toUpperCase();
    // `|| 0` turns a missing or unreadable salary into 0, so the chart never receives NaN. `month`
    // travels along as the key with which a press finds the row.
    return [{ v: Number(payroll.gross_salary) || 0, name, month }];
  });
};

/**
 * `accessible` joins the number and its two labels into one element for screen readers.
 */
const Count = ({ total, caption }: { total: number | string; caption: TextKey }) => (
  <View accessible style={styles.count}>
    <Text tag="h1" style={styles.number}>
      {total}
    </Text>
    <Text style={styles.value}>{get('RESERVATION')}</Text>
    <Text style={styles.label}>{get(caption)}</Text>
  </View>
);

const { colors, fonts, textColor } = theme;
/**
 * How far the chart's card reaches up into the coloured band. The page's negative margin and the
 * band's bottom padding both use it: the padding is 90 + 16 = 106, so 16 remain between the
 * caption and the card. Change it here and both follow.
 */
const CHART_OVERLAP = 90;

const styles = StyleSheet.create({
  band: {
    alignItems: 'center',
    justifyContent: 'center',
    paddingTop: 16,
    paddingHorizontal: 16,
    paddingBottom: CHART_OVERLAP + 16,
    backgroundColor: colors.primary,
  },
  total: { textAlign: 'center', color: textColor.light, fontFamily: fonts.bold },
  caption: { textAlign: 'center', color: textColor.light },
  page: {
    ...centeredContent,
    marginTop: -CHART_OVERLAP,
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
  download: { alignSelf: 'flex-end' },
});
