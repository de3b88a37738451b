/*
 * Offers the actions of a booking card in two ways: a popup menu with the entries that apply, and
 * a single button for the next step. Both hand the chosen entry to runAction, which asks for
 * confirmation where the entry needs it, then logs the action and reports it to callbackAction. A
 * missed job goes another way: its button reserves the job or withdraws the reservation, and calls
 * callbackAction directly. The booking isn't changed here, so the card shows a result only once
 * new props arrive.
 */
import { useEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button, Icon, PopupMenu, PressArea, Text } from '@/components';
import type { PopupMenuHandle } from '@/components/overlays/PopupMenu';
import { askFirst } from '@/core/askFirst';
import { BookingActions } from '@/core/constants';
import { EventBus } from '@/core/eventBus';
import { logAction } from '@/core/logAction';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import { isPending } from '@/store/bookings/rules';
import { dueText } from './cardTexts';
import {
  menuEntries,
  needsConfirmation,
  nextStep,
  type CallbackAction,
  type CardPlace,
  type MenuEntry,
} from './menuEntries';

type Props = CardPlace & { booking: Booking; callbackAction: CallbackAction };

/**
 * Many cards have a button with the same title, so this tells which booking is meant, as in "5001,
 * 05 Mar 14:00". It is used in the question before an action and as a hint for screen readers.
 */
const bookingLabel = (booking: Booking) => `${booking.id}, ${dueText(booking)}`;

/**
 * Carries out an entry of the menu or the next step. Logging and reporting sit together in `run`,
 * so if the user declines the question, the action is neither logged nor reported.
 */
function runAction(entry: MenuEntry, { booking, callbackAction, isMissedBooking }: Props) {
  const { actionType } = entry;
  const run = () => {
    logAction(actionType, booking);
    callbackAction({ data: { ...booking, isMissedBooking }, actionType });
  };
  // An entry that needs no confirmation runs at once, and the return keeps the question from
  // appearing as well.
  if (!needsConfirmation(entry)) return run();
  const title = get(entry.title);
  // The button that confirms repeats the title of the action, so the user agrees to "End
  // interpretation", for example, and not to a bare yes.
  askFirst(bookingLabel(booking), run, { title, yes: title, no: get('CANCEL') });
}

/**
 * The icon and the title of a row both take their colour from here, so each colour name that an
 * entry can have needs a line.
 */
const entryColors = {
  dark: theme.textColor.dark,
  primary: theme.colors.primary,
  danger: theme.textColor.danger,
};

/**
 * Builds the rows from the booking and its place whenever the menu draws its content, so they
 * match the booking's present status. The action type is the key of a row and therefore must not
 * occur twice in one menu.
 */
export function BookingActionsMenu(card: Props) {
  const { booking, isDashboard, isMissedBooking } = card;
  const menu = useRef<PopupMenuHandle>(null);
  // When the user opens a push notification, close the menu: it would cover the new screen.
  useEffect(() => EventBus.on('ON_CLICKED_PUSH_NOTIFICATION', () => menu.current?.close()), []);

  return (
    <PopupMenu
      ref={menu}
      label={get('MORE_CHOICES2')}
      width={moderateScale(210)}
      trigger={
        <View style={styles.trigger}>
          <Text style={styles.triggerText}>{get('MORE_CHOICES2')}</Text>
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
              // The menu has to go first: the action may ask a question or open a screen, and the
              // menu would lie over it.
              close();
              runAction(entry, card);
            }}
          >
            <Icon name={entry.icon} size={moderateScale(20)} color={entryColors[entry.color]} />
            <Text style={[styles.entryTitle, { color: entryColors[entry.color] }]}>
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

/**
 * Shows one button at most. isQuiet is taken out of the props, so that `card` holds just what
 * runAction expects.
 */
export function NextStep({ isQuiet, ...card }: NextStepProps) {
  const { booking, callbackAction, isDashboard, isMissedBooking } = card;
  // A missed job can be reserved only while it is pending. After that there is no button at all,
  // as nextStep isn't asked for missed jobs.
  if (isMissedBooking)
    return isPending(booking) && <Reservation booking={booking} callbackAction={callbackAction} />;

  // isMissedBooking needn't be passed on, because missed jobs have already left the function
  // above.
  const step = nextStep(booking, { isDashboard });
  if (!step) return null;
  // Keep the feedback button pale: in a list of past bookings, nearly every card can have one.
  const isStrong = !isQuiet && step.actionType !== BookingActions.feedback;
  // The hint names the booking, since the title alone would sound the same on each card with this
  // step.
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

/** A button to reserve a missed job that is still open, or to withdraw the reservation. */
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

/**
 * The heights of the trigger and the rows are minimums, so both can grow when the user's text is
 * large. A row's title takes the width that the icon leaves and wraps within it.
 */
const styles = StyleSheet.create({
  trigger: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 36,
    paddingHorizontal: 12,
    gap: 4,
    borderRadius: 10,
    backgroundColor: theme.colors.lightPrimary,
  },
  triggerText: { flexShrink: 1, color: theme.colors.primary, fontFamily: theme.fonts.bold },
  entry: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 44,
    paddingVertical: 8,
    paddingHorizontal: 14,
    gap: 12,
  },
  entryTitle: { flex: 1, fontFamily: theme.fonts.medium },
  buttonArea: { paddingTop: 4, paddingHorizontal: 14, paddingBottom: 14 },
  paleRed: { backgroundColor: '#FBE7E6' },
});
