import { AppStore } from '@/core/appStore';
import { bookingCustomer } from '@/core/bookingPeople';
import { BookingStatus, BookingType, Countries, VideoProvider } from '@/core/constants';
import { hasFields } from '@/core/hasFields';
import { firstRecord } from '@/core/serverValues';
import { get } from '@/i18n';
import { modeName, travelModes } from '@/screens/reporting/travel';
import type { Booking, SalarySetting } from '@/store/bookings/records';
import { hasOtherInterpreter, isMine } from '@/store/bookings/rules';
import { offeredSlots } from '@/store/bookings/slots';
import { isEmployed } from '@/store/user/employment';
import { statusText } from '../card/cardTexts';
import { emptyExtras, type Extras } from './useBookingExtras';

const { pending, assigned, declined } = BookingStatus;
const { videoSkype, physical, convey } = BookingType;

const interpreterOf = ({ assigned_translator, planned_translator, status }: Booking) => {
  if (hasFields(assigned_translator)) return assigned_translator.translator ?? null;
  const planned = status?.code === 'planned' && planned_translator?.translator;
  return hasFields(planned) ? planned : null;
};

const platformOf = ({ type, video_booking }: Booking) => {
  const provider = video_booking?.provider;
  if (!provider) return '';
  const name = get(provider === VideoProvider.other ? 'OTHER_BOOKING' : provider.toUpperCase());
  return type === videoSkype ? `${get('OTHER_VIDEO_PLATFORMS')} (${name})` : name;
};

const travelModeOf = (mode: string | null | undefined) => {
  const known = travelModes.find((option) => option.mode === mode);
  return { title: known ? modeName(known.mode) : '', icon: known?.icon };
};

const travelTimeText = (setting: SalarySetting | null) => {
  const { pay_travel_time, maximum_travel_hours } = setting?.travel_setting ?? {};
  if (pay_travel_time === false) return get('TRAVEL_TIME_OFF');
  if (!pay_travel_time) return '';
  return maximum_travel_hours
    ? `Max ${maximum_travel_hours} ${get('TRAVEL_TIME_INDEX')}`
    : get('TRAVEL_TIME_NOT_FILLED');
};

const statusOf = (booking: Booking) =>
  booking.status_id === declined ? get('DECLINED') : statusText(booking);

/**
 * The values that the sections of the details show. Getters run in the section that reads them: a
 * damaged field of the booking only breaks that section.
 */
export function detailsOf(booking: Booking, extras: Extras = emptyExtras) {
  const { user } = AppStore.getState();
  const { isCustomer, isTranslator, userDetails } = user;
  const { booking_group, presumptive_translator, specific_translators } = booking;
  const isMe = (id: unknown) => id != null && id === userDetails?.id;
  const bookingTimeSlots = offeredSlots(booking);
  const hasBooking = isMine(booking);
  // Interpreters aren't allowed to see the progress of another interpreter's booking.
  const isOfAnother = isTranslator && hasOtherInterpreter(booking);
  return {
    booking,
    isCustomer,
    isTranslator,
    isEmployed: isEmployed(user),
    isOfAnother,
    isEmergency: !!booking.is_immediate,
    isMissedBooking: !!booking.isMissedBooking && !hasBooking,
    translator: interpreterOf(booking),
    customerDetails: bookingCustomer(booking),
    videoBooking: hasFields(booking.video_booking) ? booking.video_booking : null,
    address: booking.address || null,
    convey: (booking.type === convey && booking.convey) || null,
    bookingTimeSlots,
    isFlexibleBooking: bookingTimeSlots.length > 0,
    get showStatus() {
      return isOfAnother ? '' : statusOf(booking);
    },
    get isBookingSpecificToTranslator() {
      const isRequested = specific_translators?.some(({ translator_id }) => isMe(translator_id));
      return booking.status_id === pending && !!isRequested;
    },
    checkIfPreviouslyAssign: isTranslator && isMe(presumptive_translator?.translator_id),
    isGroupBooking: booking_group?.same_translator === true && !!booking_group.bookings,
    get handleVideoTitle() {
      return platformOf(booking);
    },
    get handleCountriesName() {
      return (booking.countries ?? []).map(({ iso }) => Countries[iso] ?? iso).join(', ');
    },
    getTravelTime: firstRecord(booking.travel_time),
    showTraveledBy: travelModeOf(firstRecord(booking.travel_time)?.traveled_by),
    travelTimeMessage: travelTimeText(extras.salarySettings),
    canShowTravelTime:
      !isCustomer &&
      (extras.isLoading || !!extras.salarySettings?.travel_setting) &&
      booking.type === physical,
    // Keep this spread below the getters of this object: Babel runs getters that follow a spread at
    // once, not when they are read.
    ...extras,
  };
}

export type Details = ReturnType<typeof detailsOf>;

/**
 * The price of a pending or assigned translation, if the customer has asked for one. Empty until
 * the agency has set it. `undefined` in all other cases, and always for interpreters.
 */
export function priceOf({ booking, isCustomer }: Details): string | undefined {
  const { text_translation: text, status_id } = booking;
  const isOpen = status_id === pending || status_id === assigned;
  if (!isCustomer || !isOpen || !text?.is_asking_price) return undefined;
  return text.cost === '0.00' ? '' : (text.cost ?? '');
}
