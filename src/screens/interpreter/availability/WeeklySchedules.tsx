import { Fragment } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  BusySpinner,
  Button,
  Fact,
  RecordList,
  SceneFrame,
  Text,
  useLoadFailure,
  useLoadOnReturn,
} from '@/components';
import { bookingTypeNames } from '@/components/calendars/bookingTypes';
import { askFirst } from '@/core/askFirst';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import type { AvailabilityRecord } from '@/core/weeklySchedules';
import { get } from '@/i18n';
import { availableTime } from '@/store/availableTime';
import { useActions, useStore } from '@/store/kit/useStore';

function useScheduleForm() {
  const { resetScheduleForm, setScheduleForm } = useActions(availableTime);
  return (schedule?: AvailabilityRecord) => {
    resetScheduleForm();
    if (schedule) setScheduleForm(schedule);
    Router.open('addAvailabletime');
  };
}

const renderSchedule = (schedule: AvailabilityRecord) => <ScheduleCard schedule={schedule} />;

export function WeeklySchedules() {
  const { data, isFetching } = useStore((state) => ({
    data: state.availableTime.data,
    isFetching: state.availableTime.isFetching,
  }));
  const { getAvailableTime } = useActions(availableTime);
  const openForm = useScheduleForm();
  useLoadOnReturn(getAvailableTime);
  const error = useLoadFailure('AVAILABLETIME_GET_AVAILABLE_TIME');

  return (
    <SceneFrame>
      <RecordList
        items={data}
        renderItem={renderSchedule}
        isLoading={isFetching}
        onRefresh={getAvailableTime}
        error={error}
        onAdd={() => openForm()}
      />
      <BusySpinner when={(state) => state.availableTime.loading} />
    </SceneFrame>
  );
}

function ScheduleCard({ schedule }: { schedule: AvailabilityRecord }) {
  const { id, start_date, end_date, translatorSchedule } = schedule;
  const { deleteAvailableTime } = useActions(availableTime);
  const openForm = useScheduleForm();
  return (
    <View style={styles.card}>
      <View style={styles.period}>
        {/* Put the date on its own line: otherwise it can break at a hyphen. */}
        <Text tag="h3" style={styles.date}>{`${get('FROM')}:\n${start_date}`}</Text>
        <View style={styles.divider} />
        <Text tag="h3" style={styles.date}>{`${get('TO')}:\n${end_date}`}</Text>
      </View>
      {Object.entries(translatorSchedule).map(([name, day]) => (
        <Fragment key={name}>
          <Text role="heading" style={styles.day}>
            {name}
          </Text>
          {day?.day_schedule?.map(({ start_time, end_time, booking_types }, index) => (
            <View
              key={`${start_time} ${index}`}
              style={[styles.slot, index > 0 && styles.laterSlot]}
            >
              <View style={styles.times}>
                <Fact label={get('START_TIME')}>{start_time}</Fact>
                <Fact label={get('END_TIME')}>{end_time}</Fact>
              </View>
              <Fact label={get('BOOKING_TYPES')}>{bookingTypeNames(booking_types).join(', ')}</Fact>
            </View>
          ))}
        </Fragment>
      ))}
      <View style={styles.buttons}>
        <Button
          round
          block
          noMargin
          color="danger"
          textColor="light"
          iconName="trash-outline"
          iconPosition="center"
          iconSize={20}
          title={get('DELETE')}
          onPress={() =>
            askFirst(get('REMOVE_ALERT'), () => deleteAvailableTime(id), { isDestructive: true })
          }
        />
        <Button
          round
          block
          noMargin
          textColor="light"
          iconName="create-outline"
          iconPosition="center"
          iconSize={20}
          title={get('UPDATE')}
          onPress={() => openForm(schedule)}
        />
      </View>
    </View>
  );
}

const { colors, fonts, textColor, borderColors } = theme;

const styles = StyleSheet.create({
  card: {
    margin: 12,
    marginBottom: 4,
    borderWidth: 1,
    borderRadius: 12,
    borderColor: borderColors.medium,
    backgroundColor: colors.white,
    overflow: 'hidden',
  },
  period: { flexDirection: 'row', backgroundColor: colors.primary },
  date: {
    flex: 1,
    paddingVertical: 12,
    paddingHorizontal: 8,
    textAlign: 'center',
    color: colors.white,
    fontFamily: fonts.bold,
  },
  divider: { width: 1, backgroundColor: colors.white },
  day: {
    paddingVertical: 6,
    paddingHorizontal: 16,
    color: colors.white,
    fontFamily: fonts.medium,
    backgroundColor: textColor.dark,
    // Separate the headings: a day without hours has no content between its heading and the next
    // one.
    borderTopWidth: 1,
    borderColor: colors.white,
  },
  slot: { gap: 4, marginHorizontal: 16, paddingVertical: 10 },
  laterSlot: { borderTopWidth: 1, borderColor: borderColors.medium },
  times: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 20, rowGap: 4 },
  // Leave room for the floating "Add" button.
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 10, padding: 12, paddingRight: 64 },
});
