import { useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { Button, Icon, Text } from '@/components';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { RootState } from '@/store';
import type { Booking } from '@/store/bookings/records';

type Props = {
  booking: Booking;
  /** Only some cards tell it. */
  isTold: boolean;
  /** For a card with room. */
  isLarge?: boolean;
  children: ReactNode;
};

/** In a browser the Tab key would lead to the buttons under the word. */
const outOfReach = { inert: true };

/** By reader and booking: a list forgets the cards that are far away, and draws them anew. */
const read = new Set<string>();

/** Covers a card with the word that the customer asked for this interpreter, until that is read. */
export function NamedInterpreter({ booking, isTold, isLarge, children }: Props) {
  const myId = useSelector((root: RootState) => root.user.userDetails?.id);
  const sign = `${myId} ${booking.id}`;
  const [isNamed, setNamed] = useState(
    () =>
      !read.has(sign) &&
      !!booking.specific_translators?.some(({ translator_id }) => translator_id === myId),
  );
  const close = () => {
    read.add(sign);
    setNamed(false);
  };
  const isCovered = isTold && isNamed;
  return (
    <View style={styles.both}>
      <View
        aria-hidden={isCovered}
        {...(isCovered && outOfReach)}
        style={[styles.layer, isCovered && styles.faded]}
      >
        {children}
      </View>
      {isCovered && (
        <View style={[styles.layer, styles.cover, isLarge && styles.darker]}>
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
            onPress={close}
          />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  // Side by side, the second drawn back over the first: both are as high as the higher one.
  both: { flexDirection: 'row' },
  layer: { width: '100%', flexShrink: 0 },
  faded: { opacity: 0.2 },
  cover: {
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
