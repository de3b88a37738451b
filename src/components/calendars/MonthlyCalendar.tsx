import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Router } from '@/core/router';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { Button } from '../Button';
import { DayEntries } from './DayEntries';
import { labelOf, type CalendarProps } from './entries';
import { MonthGrid, type MarkedDates } from './MonthGrid';

type Props = CalendarProps & {
  markedDates: MarkedDates;
  /** The buttons between the month and the chosen day's entries. */
  showButtons?: boolean;
  /** The device's calendar is kept in step with this one. */
  sync?: boolean;
  addUnavailableTime?: () => void;
  syncWithNativeCalender?: () => void;
  unsyncNativCalender?: () => void;
};

/** A month with its marked days, and under it what stands on the day last pressed. */
export const MonthlyCalendar = ({
  events,
  markedDates,
  showButtons = true,
  sync,
  addUnavailableTime,
  syncWithNativeCalender,
  unsyncNativCalender,
  callbackSelectedEvent,
}: Props) => {
  const [chosenDay, chooseDay] = useState('');
  return (
    <View>
      <MonthGrid
        markedDates={{
          ...markedDates,
          ...(chosenDay && { [chosenDay]: { ...markedDates[chosenDay], selected: true } }),
        }}
        describe={(day) => (events[day] ?? []).map(labelOf)}
        onPressDay={chooseDay}
      />
      <View style={styles.below}>
        {showButtons && (
          <View style={styles.buttons}>
            <View style={styles.pair}>
              <Button
                round
                block
                noMargin
                iconPosition="center"
                color="gray"
                textColor="light"
                title={get('UNAVAILABLE_TIME')}
                onPress={addUnavailableTime}
              />
              <Button
                round
                block
                noMargin
                iconPosition="center"
                color="gray"
                textColor="light"
                title={get('AVAILABLE_TIME')}
                onPress={() => Router.open('availabletime')}
              />
            </View>
            <Button
              round
              noMargin
              color="gray"
              textColor="light"
              title={get(sync ? 'UNSYNC_CALENDER' : 'SYNC_CALENDER')}
              onPress={sync ? unsyncNativCalender : syncWithNativeCalender}
            />
          </View>
        )}
        <DayEntries items={events[chosenDay] ?? []} onPress={callbackSelectedEvent} />
      </View>
    </View>
  );
};

const styles = StyleSheet.create({
  below: { backgroundColor: theme.colors.primary },
  buttons: {
    gap: moderateScale(10),
    paddingTop: moderateScale(10),
    paddingBottom: moderateScale(10),
    paddingHorizontal: moderateScale(20),
  },
  pair: { flexDirection: 'row', gap: moderateScale(10) },
});
