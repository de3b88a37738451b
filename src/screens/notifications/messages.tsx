/*
 * Draws three modal messages for users. `BookingNotificationModal` loads a booking by its id and
 * shows a summary or the reason for a failure, with icon, heading and text chosen by `kindOf`.
 * `BookingCancellationModal` makes no request and builds its sentence from its props.
 * `CustomNotificationModal` renders a message with HTML content and, if there is one, a link. The
 * first two close through `useDismiss`, the last through `Router.pop`.
 */
import { ScrollView, StatusBar, StyleSheet, useWindowDimensions, View } from 'react-native';
import {
  Button,
  CardButtons,
  CardText,
  CardTitle,
  centeredContent,
  Html,
  LightBoxModal,
  MessageCard,
  PressArea,
  SceneFrame,
  Spinner,
  StrongButton,
  Text,
  useDismiss,
  useBackKey,
} from '@/components';
import { bookingCustomer } from '@/core/bookingPeople';
import { BookingType } from '@/core/constants';
import { openUrl } from '@/core/openUrl';
import { Router } from '@/core/router';
import { splitTextFoVoiceOver } from '@/core/screenReaderTexts';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { momentOf } from '@/screens/bookings/card/bookingTexts';
import type { Booking } from '@/store/bookings/records';
import { BookingRules } from '@/store/bookings/rules';
import { BookingApi } from '@/store/bookings/services';
import { useLoaded } from '@/store/kit/useLoaded';
import { shownLanguage } from '@/store/languages/service';

type Props = { bookingId: number; notificationType?: string };

/**
 * Heading and text are optional, and the card leaves out whichever is missing.
 */
type Kind = { icon: string; color: string; heading?: string; text?: string };

/**
 * Used for a missing or unknown type, and as the base of the 'cancelled' and 'expired' kinds.
 */
const defaultKind: Kind = { icon: 'close-circle-outline', color: 'danger' };

// The headings and texts are in Swedish, whatever language the user has selected.
const kindsByType = new Map<string | undefined, Kind>([
  [
    'new',
    {
      icon: 'checkmark-circle-outline',
      color: 'primary',
      heading: 'BOKNING TILLSATT',
      text: 'Du är nu tillsatt på följande uppdrag:',
    },
  ],
  [
    'cancelled',
    { ...defaultKind, heading: 'BOKNING AVBOKAD', text: 'Nedanstående tolkning har avbokats:' },
  ],
  ['warning', { icon: 'alert-circle-outline', color: 'warning' }],
]);

/**
 * 'expired' is not in the map because its heading is translated. The map is built once on loading,
 * whereas `get` runs here on each render and so can follow the user's language.
 */
const kindOf = (type?: string): Kind =>
  type === 'expired'
    ? { ...defaultKind, heading: get('BOOKING_EXPIRED') }
    : (kindsByType.get(type) ?? defaultKind);

/**
 * The types of booking for which the summary shows an address. Declared as `string[]` so that
 * `includes` accepts a type that is not one of these two.
 */
const onSite: string[] = [BookingType.physical, BookingType.videoPhysical];

/** Shows what has happened to a booking, with its most important data. */
export function BookingNotificationModal({ bookingId, notificationType }: Props) {
  // All hooks have to stay above the early return for the spinner, since React requires the same
  // hooks in the same order on each render.
  const dismiss = useDismiss();
  const { data: booking, failure } = useLoaded(
    () => BookingApi.getBookingById(bookingId),
    bookingId,
  );
  useBackKey(() => dismiss());
  // Neither a booking nor a failure means that the request is still running. A failure goes on to
  // the card below, so that the user sees a message rather than an endless spinner.
  if (!booking && !failure)
    return (
      <LightBoxModal onEscape={() => dismiss()}>
        <Spinner visible />
      </LightBoxModal>
    );

  // The kind depends on the prop alone, so its heading and text also appear above an error. In
  // that case the icon shrinks from 150 to 80.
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

/**
 * A booking without a known time gives an empty line, because the formatting is skipped. The `!`
 * on the type merely satisfies the compiler: an undefined type is not found in `onSite`, and the
 * address is left out.
 */
const Summary = ({ booking }: { booking: Booking }) => (
  <>
    <View>
      <CardText>{BookingRules.bookingType(booking.type)}</CardText>
      <CardText>{momentOf(booking)?.format('DD MMM YYYY HH:mm')}</CardText>
    </View>
    <Fact label={get('BOKN_ID')} value={booking.id} spoken={splitTextFoVoiceOver(booking.id)} />
    <Fact label={get('LANGUAGE')} value={shownLanguage(booking.language_name)} />
    <Fact label="Kund" value={bookingCustomer(booking)?.name} />
    {onSite.includes(booking.type!) && <Fact label={get('ADDRESS')} value={booking.address} />}
  </>
);

/**
 * `spoken` replaces the visible value for screen readers, as for the booking's id. Without it, the
 * value itself is read out.
 */
type FactProps = { label: string; value?: string | number | null; spoken?: string };

/**
 * A missing value leaves an empty text beside its label. The `??` keeps a value of 0 visible,
 * which `||` would hide.
 */
const Fact = ({ label, value, spoken }: FactProps) => (
  <View>
    <CardText style={styles.label}>{label}</CardText>
    <CardText aria-label={spoken}>{value ?? ''}</CardText>
  </View>
);

type BookingCancellationModalProps = {
  bookingId: number;
  /** The date and time of the booking, shown as the server has sent them. */
  due: string;
  bookingType: string;
  /** Whether the customer changed the booking so late that the interpreter is paid anyway. */
  isLateWithdrawal: boolean;
};

/**
 * Keys of translations, not texts. Two of the video types share one key, so users see no
 * difference between them.
 */
const typeTexts: Record<string, string> = {
  [BookingType.phone]: 'TELEPHONE',
  [BookingType.physical]: 'PHYSICAL',
  [BookingType.videoJitsi]: 'VIDEO',
  [BookingType.videoSkype]: 'VIDEO',
  [BookingType.videoPhysical]: 'VIDEO_PHYSICAL_FOR_MODAL',
  [BookingType.convey]: 'CONVEYING_SERVICE',
};

/**
 * Gives the type in lower case, for use in the middle of a sentence. `BookingType.videoSkype`
 * leads to the text for 'VIDEO', in lower case. A type that is not in the table is looked up by
 * its own name in capitals, and a missing type gives an empty text.
 */
const typeText = (type: string | null | undefined) =>
  type ? get(typeTexts[type] ?? type.toUpperCase()).toLowerCase() : '';

/** Tells interpreters that they were taken off a booking because the customer changed it. */
export function BookingCancellationModal({
  bookingId,
  due,
  bookingType,
  isLateWithdrawal,
}: BookingCancellationModalProps) {
  const dismiss = useDismiss();
  // Forms part of the translation key below, so both complete keys have to exist in the
  // translations. Searching the code for a complete key does not find this use.
  const when = isLateWithdrawal ? 'WITHIN' : 'PRIOR_TO';
  return (
    <MessageCard icon="alert-circle">
      <CardText tag="h3">
        {get(`INTERPRETER_WITHDRAWN_DUE_TO_CUSTOMER_CHANGE_${when}_LATE_CANCEL_TIME`, {
          bookingId,
          due_time: due,
          type: typeText(bookingType),
        })}
      </CardText>
      <CardButtons>
        <StrongButton title={get('OK')} onPress={() => dismiss()} />
      </CardButtons>
    </MessageCard>
  );
}

/**
 * Both links are optional, and they depend on each other: `text_link` is the visible label and
 * `message_link` the address. A label without an address appears as plain text that can't be
 * pressed; an address without a label does not appear.
 */
type Message = {
  title?: string | null;
  /** The text of the message as HTML. */
  content?: string | null;
  text_link?: string | null;
  message_link?: string | null;
};

const urlOf = (link?: string | null) => {
  const url = link?.trim();
  return url && !/^https?:\/\//i.test(url) ? `http://${url}` : url;
};

/** A message that the agency has sent to many users. */
export function CustomNotificationModal({ data }: { data?: Message }) {
  // Limits images in the message to the width of the window, and follows the window when it is
  // resized or rotated.
  const { width } = useWindowDimensions();
  // Without data, the modal still opens, with an empty title and no link, and can be closed as
  // usual.
  const { title, content, text_link, message_link } = data ?? {};
  // Computed once for the three places below that must agree: whether the link is disabled, what
  // it opens and how it is styled.
  const url = urlOf(message_link);
  return (
    <LightBoxModal onEscape={Router.pop}>
      <StatusBar hidden />
      <SceneFrame title={title ?? ''} isTitleTranslationCode={false} onPressedBack={Router.pop}>
        <ScrollView contentContainerStyle={styles.page}>
          <Text tag="h2" style={styles.title}>
            {title}
          </Text>
          <Html html={content} style={styles.text} maxImageWidth={width} onLinkPress={openUrl} />
          {!!text_link && (
            <PressArea
              role="link"
              disabled={!url}
              onPress={() => url && openUrl(url)}
              style={styles.link}
            >
              <Text tag="h3" style={url ? styles.linkText : styles.text}>
                {text_link}
              </Text>
            </PressArea>
          )}
        </ScrollView>
      </SceneFrame>
    </LightBoxModal>
  );
}

/**
 * `text` serves both the body of a message and a link label that has no address; `linkText` marks
 * a label that can be pressed.
 */
const styles = StyleSheet.create({
  heading: { color: theme.colors.primary },
  label: { color: theme.colors.primary, fontFamily: theme.fonts.medium },
  page: {
    ...centeredContent,
    alignItems: 'center',
    padding: 20,
    gap: 16,
  },
  title: { textAlign: 'center', color: theme.colors.dusky, fontFamily: theme.fonts.bold },
  text: { textAlign: 'center', color: theme.colors.dusky },
  link: { minHeight: 44, justifyContent: 'center' },
  linkText: { textAlign: 'center', color: theme.colors.primary, fontFamily: theme.fonts.medium },
});
