/*
 * Shows the end of a booking that an interpreter has accepted: its number, the interpreter's name
 * and, if there is one, a phone number. Everything is drawn from the booking passed in, and the
 * panel keeps no state. The button only calls `onClose`, so what closing means is up to the
 * parent.
 */
import { StyleSheet, View } from 'react-native';
import { handleAccesability } from '@/core/appHelpers';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import { Button } from '../Button';
import { Icon } from '../Icon';
import { Text } from '../Text';
import { Illustration } from './Illustration';
import { green } from './green';

type Props = { booking: Booking | null; onClose: () => void };

/** One of the agency's own interpreters has taken the booking, and calls. */
export const AcceptedPanel = ({ booking, onClose }: Props) => {
  // Without an assigned interpreter the name is left empty, and the line with the number isn't
  // drawn at all, nor is it for an empty number.
  const interpreter = booking?.assigned_translator;
  return (
    <>
      <Illustration>
        <Icon name="checkmark-circle" size={moderateScale(96)} color={green} />
      </Illustration>
      <View style={styles.texts}>
        <Text role="heading" fontSize={moderateScale(24)} style={styles.title}>
          {get('BOOKING_ACCEPTED')}
        </Text>
        <Line text={`#${booking?.id}`} />
        <Line text={`${get('INTERPRETER')}: ${interpreter?.name ?? ''}`} />
        {!!interpreter?.mobile && (
          <Line text={`${get('REACHABLE_BY_NUMBER')}: ${interpreter.mobile}`} />
        )}
      </View>
      <Button
        round
        title={get('OK')}
        size="large"
        textColor="light"
        onPress={onClose}
        containerStyle={styles.button}
      />
    </>
  );
};

/**
 * The label for screen readers goes through `handleAccesability`, while the text on the screen
 * stays as it is.
 */
const Line = ({ text }: { text: string }) => (
  <Text aria-label={handleAccesability(text)} fontSize={moderateScale(16)} style={styles.line}>
    {text}
  </Text>
);

/**
 * Stands below its use, which works because the styles are read only when the panel is drawn,
 * after the module has run.
 */
const styles = StyleSheet.create({
  texts: { alignItems: 'center', gap: 10 },
  title: { fontFamily: theme.fonts.bold, color: theme.colors.dusky, textAlign: 'center' },
  line: { color: theme.colors.ash, textAlign: 'center' },
  button: { width: '100%', maxWidth: 320 },
});
