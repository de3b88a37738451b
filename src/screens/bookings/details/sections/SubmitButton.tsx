import { View } from 'react-native';
import { BookingStatus, BookingType } from '@/core/constants';
import { BookingRules } from '@/store/bookings/rules';
import { submitTranslation } from '../../submitTranslation';
import { ActionButton } from './ActionButton';
import { buttonRoom } from './buttonRoom';
import type { Section } from './props';

/** Hands a translation in; afterwards that is only a correction. */
export const SubmitButton: Section = ({ details: { booking } }) =>
  booking.type === BookingType.textTranslations &&
  BookingRules.showSubmitFile(booking) && (
    <View style={buttonRoom.inside}>
      <ActionButton
        title="SUBMIT_TRANSLATION"
        kind={booking.status_id === BookingStatus.completed ? 'other' : 'next'}
        onPress={() => submitTranslation(booking)}
      />
    </View>
  );
