import { useEffect, useRef, useState, type ReactNode } from 'react';
import { StyleSheet, View, type HostInstance } from 'react-native';
import { useSelector } from 'react-redux';
import { Button, Icon, ignoreDoubleTap, Text } from '@/components';
import { moveFocus } from '@/components/overlays/focus';
import type { RootState } from '@/core/appStore';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { Booking } from '@/store/bookings/records';

type Props = {
  booking: Booking;
  isOffer: boolean;
  isLarge?: boolean;
  children: ReactNode;
};

/**
 * Kept outside of the component, so that a dismissed message stays dismissed: lists unmount cards
 * that are far outside the screen.
 */
const dismissedMessages = new Set<string>();

/** On the web, makes the buttons of the covered card unreachable with the Tab key. */
const notFocusable = { inert: true };

/**
 * Covers the card of an offer with a message if the customer has requested this interpreter
 * personally.
 */
export function PersonalRequest({ booking, isOffer, isLarge, children }: Props) {
  const myId = useSelector((root: RootState) => root.user.userDetails?.id);
  const messageId = `${myId} ${booking.id}`;
  const [hasMessage] = useState(
    () =>
      !dismissedMessages.has(messageId) &&
      !!booking.specific_translators?.some(({ translator_id }) => translator_id === myId),
  );
  const [isDismissed, setDismissed] = useState(false);
  const isCovered = isOffer && hasMessage && !isDismissed;
  const dismiss = () => {
    dismissedMessages.add(messageId);
    setDismissed(true);
    ignoreDoubleTap();
  };

  const card = useRef<HostInstance>(null);
  useEffect(() => {
    // Move the focus to the card: the button that had it has disappeared.
    if (isDismissed) moveFocus(card);
  }, [isDismissed]);

  return (
    <View style={styles.columns}>
      <View
        ref={card}
        aria-hidden={isCovered}
        {...(isCovered && notFocusable)}
        style={[styles.column, isCovered && styles.faded]}
      >
        {children}
      </View>
      {isCovered && (
        <View style={[styles.column, styles.message, isLarge && styles.darker]}>
          <Icon
            name={isLarge ? 'ios-alert-outline' : 'alert-circle'}
            size={moderateScale(isLarge ? 60 : 30)}
            color={theme.colors.warning}
          />
          <Text style={styles.text}>{get('SPECIFIC_BOOKING_MESSAGE')}</Text>
          <Button
            round
            title={get('OK')}
            color="primary"
            textColor="light"
            size="small"
            containerStyle={isLarge && styles.wide}
            onPress={dismiss}
          />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  columns: { flexDirection: 'row' },
  column: { width: '100%', flexShrink: 0 },
  faded: { opacity: 0.2 },
  message: {
    // Pulls the message over the card. With `position: 'absolute'`, the card wouldn't grow with a
    // long message.
    marginLeft: '-100%',
    backgroundColor: 'rgba(0, 0, 0, 0.6)',
    alignItems: 'center',
    justifyContent: 'center',
    padding: 16,
    gap: 8,
  },
  darker: { backgroundColor: 'rgba(0, 0, 0, 0.8)' },
  wide: { width: '40%' },
  text: { textAlign: 'center', color: theme.textColor.light, fontFamily: theme.fonts.medium },
});
