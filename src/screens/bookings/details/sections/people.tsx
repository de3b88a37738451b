/*
 * Draws the rows about the people in a booking: `CustomerRows` tells interpreters about the
 * customer, and `InterpreterRows` tells customers about the interpreter. Both limit what they show
 * by the state of the booking. `isUnassigned` chooses between the anonymous and the named
 * customer, while `isInterpreterShown` decides whether the interpreter appears at all. Rows with
 * missing values need no check of their own, because `Detail` skips a row that has neither a title
 * nor children.
 */
import { StyleSheet } from 'react-native';
import { ContactNumber, Icon, PressArea, Text } from '@/components';
import { Config } from '@/core/config';
import { BookingStatus, BookingType } from '@/core/constants';
import { hasFields } from '@/core/hasFields';
import { moderateScale } from '@/core/scaling';
import { handleAccesability, splitTextFoVoiceOver } from '@/core/screenReaderTexts';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { Booking, Customer } from '@/store/bookings/records';
import { isOffer } from '@/store/bookings/rules';
import type { Details } from '../details';
import { Detail, type Section } from './parts';

type Props = { customer: Customer };

/**
 * Must not show the customer's `name`: these rows are for interpreters while the job is
 * unassigned.
 */
const AnonymousCustomer = ({ customer: { customer_data } }: Props) => (
  <>
    <Detail
      icon="people-outline"
      title={customer_data?.department?.company?.name}
      subTitle={get('COMPANY')}
    />
    <Detail
      icon="people-outline"
      title={customer_data?.department?.name}
      subTitle={get('DEPARTMENT')}
    />
    <Detail
      icon="information-circle-outline"
      title={customer_data?.customer_type?.name}
      subTitle={get('TYPE')}
    />
  </>
);

const NamedCustomer = ({ customer: { name, customer_data, department } }: Props) => (
  <>
    <Detail isMain icon="person-outline" title={name} subTitle={get('CUSTOMER_NAME')} />
    <Detail
      icon="people-outline"
      title={customer_data?.department?.company?.name}
      subTitle={get('COMPANY_NAME')}
    />
    <Detail
      icon="people-outline"
      title={department?.company?.municipality?.name}
      subTitle={get('MUNICIPALITY')}
    />
    <Detail
      icon="people-outline"
      title={customer_data?.department?.name}
      subTitle={get('DEPARTMENT')}
    />
  </>
);

const { expired, canceled, assigned, temporaryPending, toBePlanned } = BookingStatus;

/**
 * For the listed statuses `assigned_translator` decides: a canceled booking that still has one
 * doesn't count as unassigned, so the customer's name stays visible. An offer counts as unassigned
 * whatever that field holds.
 */
export const isUnassigned = (booking: Booking) =>
  isOffer(booking) ||
  ([expired, canceled, temporaryPending, toBePlanned].some(
    (status) => status === booking.status_id,
  ) &&
    !hasFields(booking.assigned_translator));

/** Interpreters only see the customer's name once they have accepted the job. */
export const CustomerRows: Section = ({ details }) => {
  const { booking, isTranslator, customerDetails } = details;
  // False for users who aren't interpreters, which drops both customer blocks; the row of required
  // courses doesn't depend on it.
  const customer = isTranslator && customerDetails;
  const isOpen = isUnassigned(booking);
  return (
    <>
      {customer && isOpen && (
        <>
          <Detail
            icon="people-outline"
            title={booking.municipality_name}
            subTitle={get('MUNICIPALITY')}
          />
          <AnonymousCustomer customer={customer} />
        </>
      )}
      {!!booking.translator_trainings?.length && (
        <Detail
          icon="school-outline"
          title={get('REQUIRED_COURSE')}
          subTitle={booking.translator_trainings.map(({ name }) => name).join(', ')}
        />
      )}
      {customer && !isOpen && <NamedCustomer customer={customer} />}
    </>
  );
};

/** The agency can hide the interpreter from the customer until 24 hours before the booking. */
function isInterpreterShown({ booking }: Details) {
  const { status_id, '24_hour_email_setting': isNameHidden } = booking;
  // The setting is compared as a string; 'false' turns the whole rule off, even for offers.
  if (Config.TWENTY_FOUR_HOUR_SETTING === 'false') return true;
  // An assigned booking needs an explicit false: null or undefined keeps the interpreter hidden.
  // In other states only an offer hides the interpreter.
  return status_id === assigned ? isNameHidden === false : !isOffer(booking);
}

/**
 * The phone number that connects the customer's department to its interpreters: callers enter the
 * booking id to reach the interpreter of that booking.
 */
function switchboardOf({ customerDetails }: Details) {
  // The fallback object covers a customer without a department: `status` is then undefined, and
  // the result is null.
  const { number_settings_status: status, number_settings_number: number } =
    customerDetails?.customer_data?.department ?? {};
  return status === 'allowed' ? number : null;
}

export const InterpreterRows: Section = ({ details, actions }) => {
  const { booking, isCustomer, translator } = details;
  if (!isCustomer || !translator || !isInterpreterShown(details)) return null;
  const { id, name, mobile } = translator;
  // Also the stem of two more text keys, with `_ID` and `_PHONE_NUMBER` added, so a new value
  // needs all three texts.
  const textKey = booking.type === BookingType.textTranslations ? 'TRANSLATOR' : 'INTERPRETER';
  const isCallable = Config.ENV !== 'ZEBAPP' || booking.type === BookingType.phone;
  // If there is one, it is the number shown, and `label` gives screen readers the same instruction
  // in a form of its own. Otherwise the row shows the mobile number, or the `NONE` text if that is
  // missing too.
  const switchboard = switchboardOf(details);
  return (
    <>
      <Detail isMain icon="person-outline" title={name} subTitle={get(textKey)} />
      <Detail icon="card-outline" title={id ? String(id) : ''} subTitle={get(`${textKey}_ID`)} />
      {isCallable && (
        <Detail
          icon="call-outline"
          subTitle={get(`${textKey}_PHONE_NUMBER`)}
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
        </Detail>
      )}
    </>
  );
};

type CallIconProps = { number: string; onPress: (number: string) => void };

/**
 * The square of 36 plus a `hitSlop` of 8 on each side gives a touch area of 52 by 52.
 */
const CallIcon = ({ number, onPress }: CallIconProps) => (
  <PressArea
    accessibilityLabel={`${get('CALL_NOW')} ${number}`}
    hitSlop={8}
    onPress={() => onPress(number)}
    style={styles.button}
  >
    <Icon name="call" size={moderateScale(17)} color={green} />
  </PressArea>
);

/** The theme's green is too light to read on white. */
const green = '#2F7D32';

/**
 * `StyleSheet.create` runs while the module loads, so `green` has to be declared above it;
 * `CallIcon` reads it only when it renders.
 */
const styles = StyleSheet.create({
  number: { color: green, fontFamily: theme.fonts.medium },
  button: {
    width: 36,
    height: 36,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: theme.colors.green,
    borderRadius: 8,
  },
});
