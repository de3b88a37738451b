import { StyleSheet, View } from 'react-native';
import { BookingActions } from '@/core/constants';
import { theme } from '@/core/theme';
import { nextStep } from '../../card/menuEntries';
import { NextStep } from '../../card/NextStep';
import { isRoomOpen } from './MeetingRows';
import type { Section } from './props';

/** Ends a session that is under way. */
export const EndButton: Section = ({ details, actions }) => {
  const { booking, isMissedBooking } = details;
  const step = nextStep(booking, { isMissedBooking });
  if (step?.actionType !== BookingActions.end) return null;
  return (
    <View style={styles.line}>
      <NextStep
        booking={booking}
        isQuiet={isRoomOpen(details)}
        callbackAction={({ actionType }) => actions.answer(actionType)}
      />
    </View>
  );
};

const styles = StyleSheet.create({
  line: { paddingTop: 6, borderTopWidth: 1, borderColor: theme.colors.grey },
});
