import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  centeredContent,
  DatePicker,
  fieldStyles,
  FormButtons,
  LoadFailure,
  PressArea,
  RefreshFrame,
  Text,
  useLoadFailure,
  useOnReturn,
  type DatePickerHandle,
} from '@/components';
import { AppStore } from '@/core/appStore';
import { theme } from '@/core/theme';
import { get, type TextKey } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { useActions, useStore } from '@/store/kit';
import { user } from '@/store/user';
import { StatisticsDetails } from './StatisticsDetails';

const allTime = { start: '', end: '' };

/** The server only accepts a period with both dates. */
const queryOf = ({ start, end }: typeof allTime) =>
  start && end ? `date_range=due,${start},${end}` : '';

export function Statistics() {
  const { statistics, isLoading } = useStore((state) => ({
    statistics: state.user.statistics,
    isLoading: state.user.loading || state.user.isFetching,
  }));
  const { getStatistics } = useActions(user);
  const [dates, setDates] = useState(allTime);
  // The last requested period. `dates` can differ from it until the user presses "Apply".
  const requestedQuery = useRef('');
  const load = (period: typeof dates) => {
    const { start, end } = period;
    if (end && end < start) return showAlert(get('APP_NAME'), get('END_DATE_VALIDATION_CHECK'));
    requestedQuery.current = queryOf(period);
    getStatistics(requestedQuery.current);
  };
  const loadFirst = useEffectEvent(() => load(allTime));
  useEffect(() => loadFirst(), []);
  useOnReturn(() => {
    const payload = requestedQuery.current;
    // If a load is still running, this one replaces it and needs its spinner.
    AppStore.dispatch({ type: 'USER_GET_STATISTICS', payload, isReload: !isLoading });
  });
  const refresh = () => load(dates);
  const failure = useLoadFailure('USER_GET_STATISTICS');

  return (
    <RefreshFrame isRefreshing={isLoading} onRefresh={refresh} pageStyle={styles.page}>
      <Text tag="h3" role="heading" style={styles.centred}>
        {get('SELECT_DATE_RANGE')}
      </Text>
      <View style={styles.dates}>
        <DateField
          label="FROM"
          day={dates.start}
          onChange={(start) => setDates((before) => ({ ...before, start }))}
        />
        <Text>-</Text>
        <DateField
          label="TO"
          day={dates.end}
          onChange={(end) => setDates((before) => ({ ...before, end }))}
        />
      </View>
      <FormButtons
        title="APPLY"
        cancelTitle="RESET"
        onPress={refresh}
        onCancel={() => {
          setDates(allTime);
          load(allTime);
        }}
      />
      <LoadFailure reason={failure} onRetry={refresh} />
      {/*
       * Show no zeros before the first response, and no figures of another period after a failure.
       */}
      {(!isLoading || statistics.received > 0) &&
        (!failure || statistics.query === queryOf(dates)) && (
          <StatisticsDetails figures={statistics} />
        )}
    </RefreshFrame>
  );
}

type DateFieldProps = { label: TextKey; day: string; onChange: (day: string) => void };

const DateField = ({ label, day, onChange }: DateFieldProps) => {
  const picker = useRef<DatePickerHandle>(null);
  return (
    <View style={styles.day}>
      <PressArea
        accessibilityLabel={[get(label), day].filter(Boolean).join(', ')}
        onPress={() => picker.current?.onPressDate()}
        style={[fieldStyles.pickerBox, styles.date]}
      >
        <Text style={day ? styles.value : fieldStyles.hint}>{day || 'YYYY-MM-DD'}</Text>
      </PressArea>
      <DatePicker
        mode="date"
        hideText
        date={day}
        onDateChange={onChange}
        onRef={(opened) => void (picker.current = opened)}
      />
    </View>
  );
};

const { colors, fonts } = theme;

const styles = StyleSheet.create({
  page: { ...centeredContent, padding: 16, paddingBottom: 32, gap: 16 },
  centred: { textAlign: 'center', color: colors.dusky, fontFamily: fonts.bold },
  dates: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  day: { flex: 1 },
  date: { justifyContent: 'center', paddingHorizontal: 4 },
  value: { color: colors.dusky, fontFamily: fonts.bold },
});
