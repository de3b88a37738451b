import MaterialCommunityIcons from '@expo/vector-icons/MaterialCommunityIcons';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon, PressArea, Text, useLargeText } from '@/components';
import { PressSurface } from '@/components/basics/PressArea';
import { handleDuration, splitTextFoVoiceOver } from '@/core/appHelpers';
import { AppStore } from '@/core/appStore';
import { BookingActions } from '@/core/constants';
import { logAction } from '@/core/logAction';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { app } from '@/store/app';
import type { Booking } from '@/store/bookings/records';
import type { CallbackAction } from './actions';
import { BookingActionsMenu } from './BookingActionsMenu';
import { cardStyles } from './cardStyles';
import { EmojiView } from './EmojiView';
import { Fact } from './Fact';
import { NamedInterpreter } from './NamedInterpreter';
import { NextStep } from './NextStep';
import { NotesAbove, NotesUnder } from './notes';
import { StatusText } from './StatusText';
import {
  isPending,
  languageText,
  shortened,
  statusText,
  translationTexts,
  typeText,
  whenText,
} from './texts';
import { useGrounds } from './useGrounds';

export type BookingTileProps = {
  booking: Booking;
  /** Keep it the same from draw to draw, or every card of the list is drawn anew. */
  callbackAction: CallbackAction;
  /** It stands among the bookings whose chance has passed. */
  isMissedBooking?: boolean;
  /** Leaves out what would change the booking. */
  isDashboard?: boolean;
  /** Says for whom it is, in place of the customer's type. */
  showStaffName?: boolean;
  /** What the mark of a booking with several times does; without it, it opens the booking. */
  onPressFlexibleBookingIcon?: () => void;
};

/** One booking in a list: when, which language, where or how, for whom, and what to do now. */
export const BookingTile = memo(function BookingTile({
  booking,
  callbackAction,
  isMissedBooking,
  isDashboard = false,
  showStaffName,
  onPressFlexibleBookingIcon,
}: BookingTileProps) {
  const { isTranslator } = useGrounds();
  const isLargeText = useLargeText();
  const texts = translationTexts(booking);
  const status = statusText(booking);
  const forWhom = showStaffName
    ? booking.staff_name && `For: ${booking.staff_name}`
    : isTranslator && booking.customer_type?.name;
  const place = { isDashboard, isMissedBooking };

  const open = () => {
    logAction(BookingActions.view, booking);
    callbackAction({ data: { ...booking, isMissedBooking }, actionType: BookingActions.view });
    AppStore.dispatch(app.actions.routeChange('bookingDetails'));
  };

  return (
    <View style={cardStyles.card}>
      <NamedInterpreter booking={booking} isTold={isPending(booking)}>
        <PressSurface onPress={open}>
          <NotesAbove booking={booking} isMissedBooking={isMissedBooking} />
          <View style={[cardStyles.header, isLargeText && styles.wrapped]}>
            <PressArea
              accessibilityLabel={splitTextFoVoiceOver(booking.id, status)}
              onPress={open}
              style={isLargeText ? styles.wide : styles.grow}
            >
              <Text style={cardStyles.number}>{booking.id}</Text>
              <StatusText statusId={booking.status_id} text={status} />
            </PressArea>
            <Text tag="h3" style={cardStyles.when}>
              {whenText(booking)}
            </Text>
            {!!booking.booking_time_slots?.length && (
              <PressArea
                accessibilityLabel={get('OTHER_TIME_SLOTS')}
                hitSlop={14}
                onPress={onPressFlexibleBookingIcon ?? open}
              >
                <Icon
                  set={MaterialCommunityIcons}
                  name="calendar-clock"
                  size={moderateScale(15)}
                  color={theme.textColor.dark}
                />
              </PressArea>
            )}
          </View>
          <View style={cardStyles.facts}>
            <Fact
              isMain
              label={get(texts ? 'SOURCE_LANGUAGE' : 'LANGUAGE')}
              value={texts ? texts.from : languageText(booking)}
              beside={handleDuration(booking.duration ?? 0)}
            />
            {texts && <Fact isMain label={get('TARGET_LANGUAGE')} value={texts.to} />}
            <Fact
              label={get('MUNICIPALITY')}
              value={shortened(booking.municipality_name, 25)}
              beside={forWhom || ''}
            />
          </View>
          <View style={cardStyles.footer}>
            <EmojiView bookingType={booking.type} />
            <Text style={cardStyles.type}>{typeText(booking)}</Text>
            <BookingActionsMenu booking={booking} callbackAction={callbackAction} {...place} />
          </View>
          <NotesUnder booking={booking} />
          <NextStep booking={booking} callbackAction={callbackAction} {...place} />
        </PressSurface>
      </NamedInterpreter>
    </View>
  );
});

const styles = StyleSheet.create({
  wrapped: { flexWrap: 'wrap' },
  grow: { flex: 1, gap: 2 },
  wide: { width: '100%', gap: 2 },
});
