import { AppStore } from '@/core/appStore';
import { bookingCustomer } from '@/core/bookingPeople';
import { BookingStatus, BookingType, Countries, VideoProvider } from '@/core/constants';
import { hasFields } from '@/core/hasFields';
import { firstRecord } from '@/core/serverValues';
import { get } from '@/i18n';
import { modeName, travelModes } from '@/screens/reporting/travel';
import type { Booking, InvoiceSetting, SalarySetting, StoredFile } from '@/store/bookings/records';
import { holderOf, isMine } from '@/store/bookings/rules';
import { offeredSlots } from '@/store/bookings/slots';
import { isEmployed } from '@/store/user/employment';
import { statusText } from '../card/bookingTexts';

/** Defaults for the data that is loaded besides the booking. They stay if it can't be loaded. */
export const emptyExtras = {
  /** More data is loading. Rows that will probably appear are already shown with a placeholder. */
  isLoading: false,
  /** Retries the failed requests. Only set if buttons may be missing because of them. */
  retry: null as (() => void) | null,
  issueFiles: [] as StoredFile[],
  exepenseSettings: {} as InvoiceSetting,
  salarySettings: null as SalarySetting | null,
  /** Hours of travel at inconvenient times. */
  inconvenienceTime: null as number | string | null,
  /** The customer's costs, or the interpreter's earnings. 0 until they are known. */
  costingOrEarning: 0,
};

export type Extras = typeof emptyExtras;

const { pending, declined } = BookingStatus;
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
  const known = travelModes.find((each) => each.mode === mode);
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
 * Everything that the sections show and depend on, for this booking and the signed-in user. Getters
 * run in the section that reads them, so that a damaged field breaks only that section.
 */
export function detailsOf(booking: Booking, extras: Extras = emptyExtras) {
  const { user } = AppStore.getState();
  const { isCustomer, isTranslator, userDetails } = user;
  const { booking_group, presumptive_translator, specific_translators } = booking;
  const isMe = (id: unknown) => id != null && id === userDetails?.id;
  const bookingTimeSlots = offeredSlots(booking);
  const hasBooking = isMine(booking);
  // Another interpreter has the booking: the signed-in interpreter may not see its progress.
  const isOfAnother = isTranslator && !!holderOf(booking) && !hasBooking;
  return {
    booking,
    isCustomer,
    isTranslator,
    /** Whether the user is an interpreter whom the agency employs. */
    isEmployed: isEmployed(user),
    isOfAnother,
    isEmergency: !!booking.is_immediate,
    isMissedBooking: !!booking.isMissedBooking && !hasBooking,
    /** The interpreter whom the customer meets. */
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
    // Keep this spread last: in the compiled code, getters that follow a spread run at once, and
    // not when they are read.
    ...extras,
  };
}

export type Details = ReturnType<typeof detailsOf>;
