import { StyleSheet, View } from 'react-native';
import { Button } from '@/components';
import { askFirst } from '@/core/askFirst';
import { BookingActions } from '@/core/constants';
import { logAction } from '@/core/logAction';
import { get } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import type { CallbackAction } from './actions';
import { isFinal, nextStep, type CardPlace } from './menuEntries';
import { isPending, whenText } from './texts';

type Props = CardPlace & {
  booking: Booking;
  callbackAction: CallbackAction;
  /** Something else comes before it. */
  isQuiet?: boolean;
};

/** The one strong button of a card; bookings that wait for nobody have none. */
export function NextStep({
  booking,
  callbackAction,
  isDashboard,
  isMissedBooking,
  isQuiet,
}: Props) {
  if (isMissedBooking)
    return isPending(booking) ? (
      <Reservation booking={booking} callbackAction={callbackAction} />
    ) : null;

  const step = nextStep(booking, { isDashboard });
  if (!step) return null;
  const title = get(step.title);
  const { actionType } = step;
  // What only the past waits for keeps its voice down: a list can be full of it.
  const isLoud = !isQuiet && actionType !== BookingActions.feedback;
  const send = () => {
    logAction(actionType, booking);
    callbackAction({ data: { ...booking, isMissedBooking }, actionType });
  };
  const ask = () =>
    askFirst(`${booking.id}, ${whenText(booking)}`, send, {
      title,
      yes: title,
      no: get('CANCEL'),
    });
  return (
    <View style={styles.room}>
      <Button
        noMargin
        round
        title={title}
        color={isLoud ? 'primary' : 'lightPrimary'}
        textColor={isLoud ? 'light' : 'primary'}
        onPress={isFinal(step) ? ask : send}
      />
    </View>
  );
}

/** Asks for a job that went to nobody yet, or takes that back. */
const Reservation = ({ booking, callbackAction }: Pick<Props, 'booking' | 'callbackAction'>) => (
  <View style={styles.room}>
    {booking.reserved ? (
      <Button
        noMargin
        round
        title={get('UNRESERVE')}
        color="transparent"
        textColor="danger"
        containerStyle={styles.paleRed}
        onPress={() => callbackAction({ data: booking, actionType: BookingActions.unreserve })}
      />
    ) : (
      <Button
        noMargin
        round
        title={get('I_WANT_THIS_JOB')}
        color="lightPrimary"
        textColor="primary"
        onPress={() => callbackAction({ data: booking, actionType: BookingActions.reserve })}
      />
    )}
  </View>
);

const styles = StyleSheet.create({
  room: { paddingTop: 4, paddingHorizontal: 14, paddingBottom: 14 },
  paleRed: { backgroundColor: '#FBE7E6' },
});
