import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Router } from '@/core/router';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { platform } from '@/platform/device';
import { Button } from '../basics/Button';
import { DayEntries } from './DayEntries';
import { labelOf, sortByStart, type CalendarProps } from './entries';
import { MonthGrid, type MarkedDates } from './MonthGrid';

type Props = CalendarProps & {
  markedDates: MarkedDates;
  /**
   * Shows the buttons that add unavailable and available times, and the one that switches `sync` on
   * or off.
   */
  showButtons?: boolean;
  /** Whether the app copies the interpreter's bookings to the device's calendar. */
  sync?: boolean;
  addUnavailableTime?: () => void;
  syncWithNativeCalender?: () => void;
  unsyncNativCalender?: () => void;
};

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
  const [selectedDay, setSelectedDay] = useState('');
  return (
    <View>
      <MonthGrid
        markedDates={{
          ...markedDates,
          ...(selectedDay && { [selectedDay]: { ...markedDates[selectedDay], selected: true } }),
        }}
        describe={(day) => sortByStart(events[day]).map(labelOf)}
        onPressDay={setSelectedDay}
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
                color="white"
                textColor="primary"
                title={get('UNAVAILABLE_TIME')}
                onPress={addUnavailableTime}
              />
              <Button
                round
                block
                noMargin
                iconPosition="center"
                color="white"
                textColor="primary"
                title={get('AVAILABLE_TIME')}
                onPress={() => Router.open('availabletime')}
              />
            </View>
            {platform !== 'web' && (
              <Button
                round
                noMargin
                color="white"
                textColor="primary"
                title={get(sync ? 'UNSYNC_CALENDER' : 'SYNC_CALENDER')}
                onPress={sync ? unsyncNativCalender : syncWithNativeCalender}
              />
            )}
          </View>
        )}
        <DayEntries items={events[selectedDay] ?? []} onPress={callbackSelectedEvent} />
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
  pair: { flexDirection: 'row', flexWrap: 'wrap', gap: moderateScale(10) },
});
