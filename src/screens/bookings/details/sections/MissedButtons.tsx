/*
 * Gives an interpreter the buttons for a missed booking that is still pending; everybody else, and
 * every other state, gets nothing. DENY is there whenever the section is, and `reserved` decides
 * on the button beside it.
 */
import { View } from 'react-native';
import { isPending } from '../../card/texts';
import { ActionButton } from './ActionButton';
import { buttonRoom } from './buttonRoom';
import type { Section } from './props';

/** An interpreter still wants a booking that went to nobody yet, or no longer. */
export const MissedButtons: Section = ({ details, actions }) => {
  const { booking, isTranslator, isMissedBooking } = details;
  if (!isTranslator || !isMissedBooking || !isPending(booking)) return null;
  // Not a plain yes or no: `true` offers UNRESERVE, `false` and `null` offer I_WANT_THIS_JOB, and
  // `undefined` leaves DENY alone.
  const { reserved } = booking;
  return (
    <View style={buttonRoom.under}>
      <ActionButton title="DENY" kind="against" onPress={actions.onClickRejectBooking} />
      {reserved === true && <ActionButton title="UNRESERVE" onPress={actions.onClickUnReserve} />}
      {(reserved === false || reserved === null) && (
        <ActionButton title="I_WANT_THIS_JOB" kind="next" onPress={actions.onClickReserve} />
      )}
    </View>
  );
};
