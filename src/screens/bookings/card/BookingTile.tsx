import { useEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button, Icon, PopupMenu, PressArea, Text, useIsLargeText } from '@/components';
import { MaterialCommunityIcons } from '@/components/basics/iconSets';
import { PointerPressable } from '@/components/basics/PointerPressable';
import type { PopupMenuHandle } from '@/components/overlays/PopupMenu';
import { AppStore } from '@/core/appStore';
import { askFirst } from '@/core/askFirst';
import { BookingActions } from '@/core/constants';
import { handleDuration } from '@/core/durationText';
import { EventBus } from '@/core/eventBus';
import { logAction } from '@/core/logAction';
import { moderateScale } from '@/core/scaling';
import { splitTextFoVoiceOver } from '@/core/screenReaderTexts';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { app } from '@/store/app';
import type { Booking } from '@/store/bookings/records';
import { isPending } from '@/store/bookings/rules';
import {
  needsConfirmation,
  menuEntries,
  nextStep,
  type CallbackAction,
  type CardPlace,
  type MenuEntry,
} from './menuEntries';
import { NotesAbove, NotesUnder } from './notes';
import { cardStyles, EmojiView, Fact, NamedInterpreter, StatusText } from './parts';
import {
  languageText,
  lengthOf,
  shortened,
  statusText,
  translationTexts,
  typeText,
  useCardDependencies,
  whenText,
} from './bookingTexts';

export type BookingTileProps = {
  booking: Booking;
  /**
   * Runs the action that the user has chosen. Must be stable, or every card of the list re-renders.
   */
  callbackAction: CallbackAction;
  /** The card is in the list of missed bookings. */
  isMissedBooking?: boolean;
  /** The card is on the dashboard, which doesn't offer the actions that change the booking. */
  isDashboard?: boolean;
  /** Shows the name of the person for whom the booking is, instead of the customer's type. */
  showStaffName?: boolean;
  /**
   * Called when the icon for alternative times is pressed. By default, the icon opens the booking.
   */
  onPressFlexibleBookingIcon?: () => void;
};

/**
 * The height of the shortest card with its margins. Lists use it to decide how many cards to render
 * at first.
 */
export const TILE_HEIGHT = 200;

/** One booking in a list: its time, language, place, type and customer, and the next step. */
export function BookingTile({
  booking,
  callbackAction,
  isMissedBooking,
  isDashboard = false,
  showStaffName,
  onPressFlexibleBookingIcon,
}: BookingTileProps) {
  const { isTranslator } = useCardDependencies();
  const isLargeText = useIsLargeText();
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
      <NamedInterpreter booking={booking} hasMessage={isPending(booking)}>
        <PointerPressable onPress={open}>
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
              beside={handleDuration(lengthOf(booking))}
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
        </PointerPressable>
      </NamedInterpreter>
    </View>
  );
}

const entryColors = {
  dark: theme.textColor.dark,
  primary: theme.colors.primary,
  danger: theme.textColor.danger,
};

type Props = CardPlace & { booking: Booking; callbackAction: CallbackAction };

/** Names the booking in confirmations and for screen readers. */
const bookingLabel = (booking: Booking) => `${booking.id}, ${whenText(booking)}`;

/** Sends the chosen action to the list. Asks for confirmation if it takes effect at once. */
function runAction(entry: MenuEntry, { booking, callbackAction, isMissedBooking }: Props) {
  const { actionType } = entry;
  const send = () => {
    logAction(actionType, booking);
    callbackAction({ data: { ...booking, isMissedBooking }, actionType });
  };
  if (!needsConfirmation(entry)) return send();
  const title = get(entry.title);
  askFirst(bookingLabel(booking), send, { title, yes: title, no: get('CANCEL') });
}

/** The menu of a card, with everything that the signed-in user can do with the booking. */
function BookingActionsMenu(card: Props) {
  const { booking, isDashboard, isMissedBooking } = card;
  const menu = useRef<PopupMenuHandle>(null);
  // Close the menu when a push notification opens a screen, or it would cover that screen.
  useEffect(() => EventBus.on('ON_CLICKED_PUSH_NOTIFICATION', () => menu.current?.close()), []);

  return (
    <PopupMenu
      ref={menu}
      label={get('MORE_CHOICES2')}
      width={moderateScale(210)}
      trigger={
        <View style={styles.trigger}>
          <Text style={styles.label}>{get('MORE_CHOICES2')}</Text>
          <Icon name="chevron-down" size={moderateScale(14)} color={theme.colors.primary} />
        </View>
      }
    >
      {(close) =>
        menuEntries(booking, { isDashboard, isMissedBooking }).map((entry) => (
          <PressArea
            key={entry.actionType}
            role="menuitem"
            style={styles.entry}
            onPress={() => {
              close();
              runAction(entry, card);
            }}
          >
            <Icon name={entry.icon} size={moderateScale(20)} color={entryColors[entry.color]} />
            <Text style={[styles.title, { color: entryColors[entry.color] }]}>
              {get(entry.title)}
            </Text>
          </PressArea>
        ))
      }
    </PopupMenu>
  );
}

type NextStepProps = Props & {
  /** Shows the button in pale colours, because another button beside it is more important. */
  isQuiet?: boolean;
};

/** The button for the next step of a booking, if there is one. */
export function NextStep({ isQuiet, ...card }: NextStepProps) {
  const { booking, callbackAction, isDashboard, isMissedBooking } = card;
  if (isMissedBooking)
    return isPending(booking) ? (
      <Reservation booking={booking} callbackAction={callbackAction} />
    ) : null;

  const step = nextStep(booking, { isDashboard });
  if (!step) return null;
  // Use pale colours for the feedback button: in a list of past bookings, nearly every card can
  // have one.
  const isStrong = !isQuiet && step.actionType !== BookingActions.feedback;
  return (
    <View style={styles.buttonArea}>
      <Button
        noMargin
        round
        title={get(step.title)}
        accessibilityHint={bookingLabel(booking)}
        color={isStrong ? 'primary' : 'lightPrimary'}
        textColor={isStrong ? 'light' : 'primary'}
        onPress={() => runAction(step, card)}
      />
    </View>
  );
}

/** Reserves a missed job that is still open, or withdraws the reservation. */
const Reservation = ({ booking, callbackAction }: Pick<Props, 'booking' | 'callbackAction'>) => (
  <View style={styles.buttonArea}>
    {booking.reserved ? (
      <Button
        noMargin
        round
        title={get('UNRESERVE')}
        accessibilityHint={bookingLabel(booking)}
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
        accessibilityHint={bookingLabel(booking)}
        color="lightPrimary"
        textColor="primary"
        onPress={() => callbackAction({ data: booking, actionType: BookingActions.reserve })}
      />
    )}
  </View>
);

const styles = StyleSheet.create({
  wrapped: { flexWrap: 'wrap' },
  grow: { flex: 1, gap: 2 },
  wide: { width: '100%', gap: 2 },
  trigger: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 36,
    paddingHorizontal: 12,
    gap: 4,
    borderRadius: 10,
    backgroundColor: theme.colors.lightPrimary,
  },
  label: { flexShrink: 1, color: theme.colors.primary, fontFamily: theme.fonts.bold },
  entry: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 44,
    paddingVertical: 8,
    paddingHorizontal: 14,
    gap: 12,
  },
  title: { flex: 1, fontFamily: theme.fonts.medium },
  buttonArea: { paddingTop: 4, paddingHorizontal: 14, paddingBottom: 14 },
  paleRed: { backgroundColor: '#FBE7E6' },
});
