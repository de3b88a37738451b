import { StyleSheet, View } from 'react-native';
import {
  Button,
  CardButtons,
  CardText,
  CardTitle,
  LightBoxModal,
  MessageCard,
  Spinner,
  useBackKey,
  useDismiss,
} from '@/components';
import { bookingCustomer } from '@/core/bookingPeople';
import { BookingType } from '@/core/constants';
import { splitTextFoVoiceOver } from '@/core/screenReaderTexts';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { dueMoment } from '@/screens/bookings/card/cardTexts';
import type { Booking } from '@/store/bookings/records';
import { BookingRules } from '@/store/bookings/rules';
import { BookingApi } from '@/store/bookings/services';
import { useLoaded } from '@/store/kit/useLoaded';
import { shownLanguage } from '@/store/languages/service';

type Props = { bookingId: number; notificationType?: string };

type Kind = { icon: string; color: string; heading?: string; text?: string };

/**
 * Returns the icon and the texts of a notification. Most texts are in Swedish, whatever language
 * the user has selected.
 */
function kindOf(notificationType?: string): Kind {
  const error = { icon: 'close-circle-outline', color: 'danger' };
  switch (notificationType) {
    case 'new':
      return {
        icon: 'checkmark-circle-outline',
        color: 'primary',
        heading: 'BOKNING TILLSATT',
        text: 'Du är nu tillsatt på följande uppdrag:',
      };
    case 'cancelled':
      return {
        ...error,
        heading: 'BOKNING AVBOKAD',
        text: 'Nedanstående tolkning har avbokats:',
      };
    case 'expired':
      return { ...error, heading: get('BOOKING_EXPIRED') };
    case 'warning':
      return { icon: 'alert-circle-outline', color: 'warning' };
    default:
      return error;
  }
}

const onSite: string[] = [BookingType.physical, BookingType.videoPhysical];

export function BookingNotificationModal({ bookingId, notificationType }: Props) {
  const dismiss = useDismiss();
  const { data: booking, failure } = useLoaded(
    () => BookingApi.getBookingById(bookingId),
    bookingId,
  );
  useBackKey(() => dismiss());
  if (!booking && !failure)
    return (
      <LightBoxModal onEscape={() => dismiss()}>
        <Spinner visible />
      </LightBoxModal>
    );

  const { icon, color, heading, text } = kindOf(notificationType);
  return (
    <MessageCard icon={icon} iconColor={color} iconSize={booking ? 150 : 80}>
      {!!heading && <CardTitle style={styles.heading}>{heading}</CardTitle>}
      {!!text && <CardText>{text}</CardText>}
      {booking ? (
        <Summary booking={booking} />
      ) : (
        <CardText role="alert">{failure?.message}</CardText>
      )}
      <CardButtons>
        <Button
          round
          size="large"
          textColor="light"
          color={notificationType === 'new' ? 'primary' : 'danger'}
          title={get('OK')}
          onPress={() => dismiss()}
        />
      </CardButtons>
    </MessageCard>
  );
}

const Summary = ({ booking }: { booking: Booking }) => (
  <>
    <View>
      <CardText>{BookingRules.bookingType(booking.type)}</CardText>
      <CardText>{dueMoment(booking)?.format('DD MMM YYYY HH:mm')}</CardText>
    </View>
    <Fact label={get('BOKN_ID')} value={booking.id} spoken={splitTextFoVoiceOver(booking.id)} />
    <Fact label={get('LANGUAGE')} value={shownLanguage(booking.language_name)} />
    <Fact label="Kund" value={bookingCustomer(booking)?.name} />
    {onSite.includes(booking.type!) && <Fact label={get('ADDRESS')} value={booking.address} />}
  </>
);

type FactProps = { label: string; value?: string | number | null; spoken?: string };

const Fact = ({ label, value, spoken }: FactProps) => (
  <View>
    <CardText style={styles.label}>{label}</CardText>
    <CardText aria-label={spoken}>{value ?? ''}</CardText>
  </View>
);

const styles = StyleSheet.create({
  heading: { color: theme.colors.primary },
  label: { color: theme.colors.primary, fontFamily: theme.fonts.medium },
});
