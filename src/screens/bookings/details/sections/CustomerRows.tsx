import { BookingStatus } from '@/core/constants';
import { hasFields } from '@/core/hasFields';
import { get } from '@/i18n';
import type { Booking, Customer } from '@/store/bookings/records';
import { isOffer } from '../../card/texts';
import type { Section } from './props';
import { Row } from './Row';

type Props = { customer: Customer };

const OfOffer = ({ customer: { customer_data } }: Props) => (
  <>
    <Row
      icon="people-outline"
      title={customer_data?.department?.company?.name}
      subTitle={get('COMPANY')}
    />
    <Row
      icon="people-outline"
      title={customer_data?.department?.name}
      subTitle={get('DEPARTMENT')}
    />
    <Row
      icon="information-circle-outline"
      title={customer_data?.customer_type?.name}
      subTitle={get('TYPE')}
    />
  </>
);

const OfJob = ({ customer: { name, customer_data, department } }: Props) => (
  <>
    <Row isBold icon="person-outline" title={name} subTitle={get('CUSTOMER_NAME')} />
    <Row
      icon="people-outline"
      title={customer_data?.department?.company?.name}
      subTitle={get('COMPANY_NAME')}
    />
    <Row
      icon="people-outline"
      title={department?.company?.municipality?.name}
      subTitle={get('MUNICIPALITY')}
    />
    <Row
      icon="people-outline"
      title={customer_data?.department?.name}
      subTitle={get('DEPARTMENT')}
    />
  </>
);

const { expired, canceled } = BookingStatus;

/** An offer, also one that ended before anybody took it. */
const isOfNobody = (booking: Booking) =>
  isOffer(booking) ||
  ([expired, canceled].some((each) => each === booking.status_id) &&
    !hasFields(booking.assigned_translator));

/** For whom the interpreter works; the customer's name is told to who has taken the job. */
export const CustomerRows: Section = ({ details }) => {
  const { booking, isTranslator, customerDetails } = details;
  const customer = isTranslator && customerDetails;
  const isOffered = isOfNobody(booking);
  return (
    <>
      {customer && isOffered && (
        <>
          <Row
            icon="people-outline"
            title={booking.municipality_name}
            subTitle={get('MUNICIPALITY')}
          />
          <OfOffer customer={customer} />
        </>
      )}
      {!!booking.translator_trainings?.length && (
        <Row
          icon="school-outline"
          title={get('REQUIRED_COURSE')}
          subTitle={booking.translator_trainings.map(({ name }) => name).join(', ')}
        />
      )}
      {customer && !isOffered && <OfJob customer={customer} />}
    </>
  );
};
