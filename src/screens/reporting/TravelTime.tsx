import { useEffect, useEffectEvent } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon, List, ListItem } from '@/components';
import { TravelMode } from '@/core/constants';
import { CrashReporter } from '@/core/crashReporter';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import { perRecord } from './perRecord';
import { ReportFrame } from './ReportFrame';
import { modeName, travelModes, type Mode } from './travelModes';

/** Minutes on foot under which nobody took anything else. */
const NEXT_DOOR = 2;

/** How the interpreter got to a booking, which decides what is proposed in the form after it. */
export const TravelTime = perRecord(function TravelTime({ booking }: { booking: Booking }) {
  const open = (mode: Mode) => {
    CrashReporter.logScreenWithAction(`Open Travel Time Form - Mode: ${mode}`);
    Router.open('travelTimeForm', { mode, booking });
  };
  const passBy = useEffectEvent(() => {
    const walk = booking.assigned_translator?.temp_travel_time_walking;
    if (typeof walk === 'number' && walk < NEXT_DOOR) open(TravelMode.walk);
  });
  useEffect(() => passBy(), []);

  return (
    <ReportFrame title="TRAVEL_TIME">
      <List headerTitle={get('INDICATE_TRAVEL_TIME')} headerContainerStyle={styles.header}>
        {travelModes.map(({ mode, icon }) => (
          <ListItem
            key={mode}
            title={modeName(mode)}
            onPress={() => open(mode)}
            listItemContainerStyle={styles.row}
            listItemTitleStyle={styles.name}
            renderLeftComponent={() => <Icon name={icon} size={26} color={theme.colors.primary} />}
            renderRightComponent={() => (
              <Icon name="chevron-forward" size={20} color={theme.colors.darkGray} />
            )}
            renderSeparatorComponent={() => <View style={styles.line} />}
          />
        ))}
      </List>
    </ReportFrame>
  );
});

const styles = StyleSheet.create({
  header: { borderRadius: 10 },
  row: { minHeight: 60 },
  name: { color: theme.colors.dusky },
  line: { height: StyleSheet.hairlineWidth, backgroundColor: theme.colors.gray },
});
