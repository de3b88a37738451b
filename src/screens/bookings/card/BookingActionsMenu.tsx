/*
 * Draws the popup menu of a booking card: a trigger with a label and a chevron, and one pressable
 * row for each entry that menuEntries returns for the booking and its place. A press closes the
 * menu, logs the action and hands it to callbackAction, so the booking itself isn't changed here.
 * A ref to the menu lets a push notification close it from outside.
 */
import { useEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon, PopupMenu, PressArea, Text } from '@/components';
import type { PopupMenuHandle } from '@/components/overlays/PopupMenu';
import { EventBus } from '@/core/eventBus';
import { logAction } from '@/core/logAction';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import type { CallbackAction } from './actions';
import { menuEntries, type CardPlace, type MenuEntry } from './menuEntries';

/**
 * Turns the colour name in an entry into a theme colour. The icon and the title of a row both look
 * it up here, so a new name in MenuEntry needs a line in this map too.
 */
const colors = {
  dark: theme.textColor.dark,
  primary: theme.colors.primary,
  danger: theme.textColor.danger,
};

type Props = CardPlace & { booking: Booking; callbackAction: CallbackAction };

/** Everything that the signed-in user can do with a booking. */
export function BookingActionsMenu({
  booking,
  callbackAction,
  isDashboard,
  isMissedBooking,
}: Props) {
  const menu = useRef<PopupMenuHandle>(null);
  // What a notification opens would otherwise lie under the menu.
  useEffect(() => {
    // The ref is read only when the event comes, and `?.` covers the case that no menu is mounted
    // then. `on` and `removeListener` must get this same function, or the listener would outlive
    // the card.
    const close = () => menu.current?.close();
    EventBus.on('ON_CLICKED_PUSH_NOTIFICATION', close);
    return () => EventBus.removeListener('ON_CLICKED_PUSH_NOTIFICATION', close);
  }, []);

  const choose = ({ actionType }: MenuEntry) => {
    logAction(actionType, booking);
    // The receiver gets a copy with isMissedBooking added, so it can tell a missed job without
    // knowing the card. The booking in the props stays as it was.
    callbackAction({ data: { ...booking, isMissedBooking }, actionType });
  };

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
              // The menu closes first, because the action may bring up something that the menu
              // would cover.
              close();
              choose(entry);
            }}
          >
            <Icon name={entry.icon} size={moderateScale(20)} color={colors[entry.color]} />
            <Text style={[styles.title, { color: colors[entry.color] }]}>{get(entry.title)}</Text>
          </PressArea>
        ))
      }
    </PopupMenu>
  );
}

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
});
