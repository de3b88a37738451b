import { View } from 'react-native';
import { Config } from '@/core/config';
import { BookingStatus } from '@/core/constants';
import { ActionButton } from './ActionButton';
import { buttonRoom } from './buttonRoom';
import type { Section } from './props';

const { assigned, started } = BookingStatus;

/** Begins and ends the passing on of a message. */
export const ConveyButtons: Section = ({ details, actions }) => {
  const { booking, isTranslator, isMissedBooking } = details;
  const isMine = isTranslator && !isMissedBooking && booking.type === 'convey';
  if (!isMine || Config.CONVEYING_RESTRICTIONS !== 'false') return null;
  if (booking.status_id === assigned)
    return (
      <View style={buttonRoom.under}>
        <ActionButton title="START_JOB" kind="next" onPress={actions.onClickStartConvey} />
      </View>
    );
  if (booking.status_id !== started) return null;
  return (
    <View style={buttonRoom.under}>
      <ActionButton title="JOB_NOT_DONE" onPress={actions.onClickNotDoneConvey} />
      <ActionButton title="JOB_DONE" kind="next" onPress={actions.onClickDoneConvey} />
    </View>
  );
};
