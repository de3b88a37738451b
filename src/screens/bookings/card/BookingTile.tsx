/*
 * Draws one booking as a compact card for lists, with its number, status, date, languages and
 * place, notices above and below, a menu of actions and a button for the next step. Pressing the
 * card opens the details: that is logged, reported to callbackAction and entered as the current
 * route in the store. The other actions are left to the menu and the button, which get the same
 * props and so judge the booking alike. All of the content lies inside PersonalRequest, which can
 * cover it until the user has pressed "OK".
 */
import { StyleSheet, View } from 'react-native';
import { Icon, PressArea, Text, useIsLargeText } from '@/components';
import { MaterialCommunityIcons } from '@/components/basics/iconSets';
import { PointerPressable } from '@/components/basics/PointerPressable';
import { AppStore } from '@/core/appStore';
import { BookingActions } from '@/core/constants';
import { handleDuration } from '@/core/durationText';
import { logAction } from '@/core/logAction';
import { moderateScale } from '@/core/scaling';
import { splitTextFoVoiceOver } from '@/core/screenReaderTexts';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { app } from '@/store/app';
import type { Booking } from '@/store/bookings/records';
import { isPending } from '@/store/bookings/rules';
import {
  dueText,
  durationOf,
  languageText,
  shorten,
  statusText,
  translationTexts,
  typeText,
  useCardDependencies,
} from './cardTexts';
import { BookingActionsMenu, NextStep } from './CardActions';
import type { CallbackAction } from './menuEntries';
import { NoticesAbove, NoticesBelow } from './notices';
import { cardStyles, EmojiView, Fact, StatusText } from './parts';
import { PersonalRequest } from './PersonalRequest';

export type BookingTileProps = {
  booking: Booking;
  callbackAction: CallbackAction;
  /**
   * Goes along with the data when the details are opened, and makes the button below the card one
   * for reserving the job.
   */
  isMissedBooking?: boolean;
  /**
   * Hides the actions that change the booking. Set for completed bookings on the dashboard and in
   * the list of bookings to report.
   */
  isDashboard?: boolean;
  /** Shows the name of the person for whom the booking is, instead of the customer's type. */
  showStaffName?: boolean;
  /** By default, the icon for alternative times opens the booking. */
  onPressFlexibleBookingIcon?: () => void;
};

/** The height of the shortest card. Lists use it to decide how many cards to render at first. */
export const TILE_HEIGHT = 200;

export function BookingTile({
  booking,
  callbackAction,
  isMissedBooking,
  isDashboard = false,
  showStaffName,
  onPressFlexibleBookingIcon,
}: BookingTileProps) {
  // Tests expect a card to change when languages load or a new year begins, even though its
  // booking stays the same. The text helpers below get only the booking, so the redraw has to be
  // set off by a hook in this component, not by them.
  const { isTranslator } = useCardDependencies();
  const isLargeText = useIsLargeText();
  // When this is set, the card has a line each for the source and the target language. Otherwise
  // one line shows the language.
  const texts = translationTexts(booking);
  const status = statusText(booking);
  // showStaffName decides alone: if it is set and the booking has no staff_name, the place stays
  // empty and doesn't fall back to the customer's type. That type is shown only to interpreters.
  const forWhom = showStaffName
    ? booking.staff_name && `For: ${booking.staff_name}`
    : isTranslator && booking.customer_type?.name;
  // One object for both the menu and the next step, so they can't disagree about the booking or
  // the place of the card.
  const actionProps = { booking, callbackAction, isDashboard, isMissedBooking };

  // Runs for a press on the card or on its header, and also for the icon of alternative times if
  // the list gives no handler for it.
  const open = () => {
    logAction(BookingActions.view, booking);
    // A copy carries the mark for missed jobs, so the booking in the props, which may be shared
    // with the list, isn't changed.
    callbackAction({ data: { ...booking, isMissedBooking }, actionType: BookingActions.view });
    // The route is set here and not left to the callback, so it changes whatever the receiver does
    // with the action.
    AppStore.dispatch(app.actions.routeChange('bookingDetails'));
  };

  return (
    <View style={cardStyles.card}>
      <PersonalRequest booking={booking} isOffer={isPending(booking)}>
        <PointerPressable onPress={open}>
          <NoticesAbove booking={booking} isMissedBooking={isMissedBooking} />
          <View style={[cardStyles.header, isLargeText && styles.wrapped]}>
            <PressArea
              accessibilityLabel={splitTextFoVoiceOver(booking.id, status)}
              onPress={open}
              style={isLargeText ? styles.aboveDate : styles.besideDate}
            >
              <Text style={cardStyles.number}>{booking.id}</Text>
              <StatusText statusId={booking.status_id} text={status} />
            </PressArea>
            <Text tag="h3" style={cardStyles.when}>
              {dueText(booking)}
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
              beside={handleDuration(durationOf(booking))}
            />
            {texts && <Fact isMain label={get('TARGET_LANGUAGE')} value={texts.to} />}
            <Fact
              label={get('MUNICIPALITY')}
              value={shorten(booking.municipality_name, 25)}
              beside={forWhom || ''}
            />
          </View>
          <View style={cardStyles.footer}>
            <EmojiView bookingType={booking.type} />
            <Text style={cardStyles.type}>{typeText(booking)}</Text>
            <BookingActionsMenu {...actionProps} />
          </View>
          <NoticesBelow booking={booking} />
          <NextStep {...actionProps} />
        </PointerPressable>
      </PersonalRequest>
    </View>
  );
}

/**
 * With large text the header wraps, and `aboveDate` takes the full width, which pushes the date to
 * a line of its own. At normal size `besideDate` shares the row and takes the room that the date
 * and the icon leave.
 */
const styles = StyleSheet.create({
  wrapped: { flexWrap: 'wrap' },
  besideDate: { flex: 1, gap: 2 },
  aboveDate: { width: '100%', gap: 2 },
});
