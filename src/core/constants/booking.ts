/** `status_id` of a booking. */
export const BookingStatus = {
  pending: 1,
  assigned: 2,
  started: 3,
  completed: 4,
  canceled: 5,
  lateCanceled: 6,
  compensation: 7,
  expired: 8,
  notCarriedOutTranslator: 9,
  notCarriedOutCustomer: 10,
  temporaryPending: 11,
  lateCancelledCustomer: 12,
  lateCancelledCustomerTranslator: 13,
  toBePlanned: 14,
  planned: 15,
  offered: 16,
  inReview: 23,
  declined: 24,
} as const;

export const cancelledStatuses: readonly number[] = [
  BookingStatus.canceled,
  BookingStatus.lateCanceled,
  BookingStatus.lateCancelledCustomer,
  BookingStatus.lateCancelledCustomerTranslator,
];

/**
 * The texts of two statuses; `BookingStatus` has the ids of all. The app shows planned bookings as
 * assigned (see `asAssigned`).
 */
export const BOOKING_STATUS = {
  CODE: { PLANNED: 'planned', ASSIGNED: 'assigned' },
  NAME: { PLANNED: 'Planned', ASSIGNED: 'Assigned' },
} as const;

export const BookingType = {
  phone: 'phone',
  physical: 'physical',
  videoJitsi: 'video',
  videoSkype: 'video_skype',
  videoPhysical: 'video_physical',
  convey: 'convey',
  textTranslations: 'text_translation',
} as const;

export type BookingTypeCode = (typeof BookingType)[keyof typeof BookingType];

/** The list that a booking card is shown in. */
export const BookingListType = {
  myBooking: 'MyBooking',
  potentialBooking: 'PotentialBooking',
  historicBooking: 'BookingHistory',
  plannedBookings: 'PlannedBookings',
} as const;

export const BookingActions = {
  clone: 'CloneBooking',
  edit: 'EditBooking',
  reserve: 'ReserveBooking',
  unreserve: 'UnReserveBooking',
  accept: 'AcceptBooking',
  cancel: 'CancelBooking',
  reject: 'RejectBooking',
  end: 'EndSession',
  view: 'ViewDetails',
  feedback: 'Feedback',
  journeyTime: 'JourneyTime',
  editJourneyTime: 'EditJourneyTime',
  sessionTime: 'SessionTime',
  sessionAndTravelTime: 'SessionAndTravelTime',
  costing: 'Costing',
  reportExpense: 'ReportExpense',
  reportedExpenses: 'ReportedExpenses',
  customerDidNotCall: 'CustomerEscaped',
  translatorDidNotAnswer: 'TranslatorDidNotAnswer',
  startConvey: 'StartConvey',
  doneConvey: 'DoneConvey',
  notDoneConvey: 'NotDoneConvey',
  submitFile: 'SubmitFile',
  requestReSubmitFile: 'requestReSubmitFile',
} as const;

export type BookingAction = (typeof BookingActions)[keyof typeof BookingActions];

export const VideoProvider = {
  jitsi: 'jitsi',
  skype: 'skype',
  videoPhysical: 'video_physical',
  googleMeet: 'google_meet',
  msTeams: 'ms_teams',
  visibaCare: 'visba_care',
  zoom: 'zoom',
  clinic24: 'clinic',
  vtmode: 'vt_mote',
  other: 'other',
} as const;

export const PusherBookingEvents = {
  accepted: 'booking.accepted',
  created: 'booking.created',
  ended: 'booking.ended',
  expired: 'booking.expired',
  started: 'booking.started',
  updated: 'booking.updated',
  cancelled: 'booking.cancelled',
  withdrawn: 'booking.withdrawn',
  potential: 'booking.potential',
  notMatching: 'booking.not-matching',
} as const;

/** The values of `status_code` in a booking's text translation. */
export const TextTranslationStatus = {
  awaitingPrice: 'awaiting_price',
  beingTranslated: 'being_translated',
  submitForReview: 'submited_for_review',
  inReview: 'in_review',
} as const;

const duration = (minutes: number, text: string) => ({
  value: minutes,
  id: minutes,
  label: text,
  name: text,
});

export const BOOKING_DURATIONS = [
  duration(15, '15 min'),
  duration(30, '30 min'),
  duration(45, '45 min'),
  duration(60, '1 hr'),
  duration(90, '1.5 hr'),
  duration(120, '2 hrs'),
  duration(150, '2.5 hrs'),
  duration(180, '3 hrs'),
  duration(240, '4 hrs'),
  duration(270, '4.5 hrs'),
  duration(300, '5 hrs'),
  duration(330, '5.5 hrs'),
  duration(360, '6 hrs'),
  duration(420, '7 hrs'),
  duration(480, '8 hrs'),
] as const;

/**
 * The translator levels that a customer can choose for a text translation. `text` is a translation
 * key.
 */
export const TRANSLATOR_QUALIFICATION_LEVELS = [
  { value: 'all', text: 'NO_PREFERENCE' },
  { value: 'non-certified', text: 'TRANSLATOR' },
  { value: 'certified', text: 'CERTIFIED_TRANSLATOR' },
] as const;
