import { StyleSheet, View } from 'react-native';
import { isOffer } from '../../card/texts';
import { ActionButton } from './ActionButton';
import { buttonRoom } from './buttonRoom';
import type { Section } from './props';

/** An interpreter's answer to an offer. */
export const AnswerButtons: Section = ({ details, actions }) => {
  const { booking, isTranslator, isMissedBooking, isFlexibleBooking } = details;
  if (!isTranslator || isMissedBooking || !isOffer(booking)) return null;
  return (
    <View style={buttonRoom.under}>
      <View style={styles.row}>
        <ActionButton block title="DENY" kind="against" onPress={actions.onClickRejectBooking} />
        <ActionButton block title="IGNORE" onPress={actions.onClickIgnoreBooking} />
      </View>
      {isFlexibleBooking ? (
        <ActionButton title="SHOW_TIME_SLOT" kind="next" onPress={actions.onClickTimeSlots} />
      ) : (
        <ActionButton title="ACCEPT_BOOKING" kind="next" onPress={actions.onClickAcceptBooking} />
      )}
    </View>
  );
};

const styles = StyleSheet.create({ row: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 } });
