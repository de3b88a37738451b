import { ContactNumber, Text } from '@/components';
import { handleAccesability, splitTextFoVoiceOver } from '@/core/appHelpers';
import { Config } from '@/core/config';
import { BookingStatus, BookingType } from '@/core/constants';
import { isListedEdition } from '@/core/isListedEdition';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { isOffer } from '../../card/texts';
import type { Details } from '../details';
import { CallIcon, green } from './CallIcon';
import type { Section } from './props';
import { Row } from './Row';

const { assigned } = BookingStatus;

/** The agency may keep the name back until the day before. */
function isInterpreterTold({ booking }: Details) {
  const { status_id, '24_hour_email_setting': isKeptBack } = booking;
  if (Config.TWENTY_FOUR_HOUR_SETTING === 'false') return true;
  return status_id === assigned ? isKeptBack === false : !isOffer(booking);
}

/** Some departments reach their interpreters by one number, and the booking's after it. */
function switchboardOf({ customerDetails }: Details) {
  const { number_settings_status: status, number_settings_number: number } =
    customerDetails?.customer_data?.department ?? {};
  return status === 'allowed' ? number : null;
}

/** Whom the customer meets, and how to reach them. */
export const InterpreterRows: Section = ({ details, actions }) => {
  const { booking, isCustomer, translator } = details;
  if (!isCustomer || !translator || !isInterpreterTold(details)) return null;
  const { id, name, mobile } = translator;
  const who = booking.type === BookingType.textTranslations ? 'TRANSLATOR' : 'INTERPRETER';
  const isCallable = isListedEdition() || booking.type === BookingType.phone;
  const switchboard = switchboardOf(details);
  return (
    <>
      <Row isBold icon="person-outline" title={name} subTitle={get(who)} />
      <Row icon="card-outline" title={id ? String(id) : ''} subTitle={get(`${who}_ID`)} />
      {isCallable && (
        <Row
          icon="call-outline"
          subTitle={get(`${who}_PHONE_NUMBER`)}
          label={
            switchboard
              ? `${handleAccesability(switchboard)} och tryck ditt bokningsnummer ${splitTextFoVoiceOver(booking.id)} och #`
              : undefined
          }
          beside={!!mobile && <CallIcon number={mobile} onPress={actions.redirectToCall} />}
        >
          {switchboard ? (
            <Text style={styles.number}>
              {`${switchboard} och tryck ditt bokningsnummer ${booking.id} och #`}
            </Text>
          ) : mobile ? (
            <ContactNumber number={mobile} style={styles.number} />
          ) : (
            <Text style={styles.number}>{get('NONE')}</Text>
          )}
        </Row>
      )}
    </>
  );
};

const styles = { number: { color: green, fontFamily: theme.fonts.medium } };
