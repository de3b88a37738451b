/**
 * All screens except those in `mainScreens`, exported by their scene keys, and a few overlays. On the
 * web, this is a chunk of its own: import it only in `mainScreens`.
 */
export { FullScreenCall } from '@/components/call/FullScreenCall';
export { MinimizedBar } from '@/components/call/MinimizedBar';
export { BookingClone as subBookingClone } from '@/screens/booking-create/clone/BookingClone';
export { BookingConfirmation as bookingConfirmation } from '@/screens/booking-create/confirmation/BookingConfirmation';
export { BookingCounter as bookingCounter } from '@/screens/booking-create/confirmation/BookingCounter';
export { ConveyingServiceConfirmation as conveyingServiceConfirmation } from '@/screens/booking-create/confirmation/ConveyingServiceConfirmation';
export {
  ConveyingService as subConveyingService,
  EditConveyingService as editConveyingService,
} from '@/screens/booking-create/conveying/ConveyingService';
export { EditBooking as editBooking } from '@/screens/booking-create/edit/EditBooking';
export { EditConfirmationModal as editConfirmationModal } from '@/screens/booking-create/edit/EditConfirmationModal';
export {
  Booking as createBookingFromClone,
  Booking as subCustomerBooking,
  Booking as subEmergencyBooking,
} from '@/screens/booking-create/ordering/OrderingScreen';
export {
  SelectChoices as selectChoices,
  SelectDuration as selectDuration,
} from '@/screens/booking-create/selection/SelectChoices';
export { SelectCustomerTypes as selectCustomerTypes } from '@/screens/booking-create/selection/SelectCustomerTypes';
export { SelectLanguages as selectLanguages } from '@/screens/booking-create/selection/SelectLanguages';
export { SelectTranslatorLevels as selectTranslatorLevels } from '@/screens/booking-create/selection/SelectTranslatorLevels';
export { SelectTranslators as selectTranslators } from '@/screens/booking-create/selection/SelectTranslators';
export { ConveyCancelForm } from '@/screens/bookings/cancel/ConveyCancelForm';
export {
  BookingDetails as subBookingDetails,
  BookingDetailsModal as bookingDetailsModal,
} from '@/screens/bookings/details/BookingDetails';
export { BookingFilter as bookingFilter } from '@/screens/bookings/lists/BookingFilter';
export { FeedbackBlock as feedbackBlock } from '@/screens/content/feedback/FeedbackBlock';
export { Feedback as feedback } from '@/screens/content/feedback/Feedback';
export { FeedbackReminder as feedbackReminder } from '@/screens/content/feedback/FeedbackReminder';
export {
  FeedbackNotificationModal as feedbackNotificationModal,
  PositiveFeedbackModal as positiveFeedbackModal,
} from '@/screens/content/feedback/GoodRating';
export { FeedbackOverview as subFeedbackOverview } from '@/screens/content/feedback/FeedbackOverview';
export { Feedbacks as feedbacks } from '@/screens/content/feedback/Feedbacks';
export { FeedbackView as feedbackView } from '@/screens/content/feedback/FeedbackView';
export { ProfileTranslatorBlock as profileTranslatorBlock } from '@/screens/content/feedback/ProfileTranslatorBlock';
export { Statistics as statistics } from '@/screens/content/feedback/Statistics';
export { Inbox as subInbox } from '@/screens/content/inbox/Inbox';
export { ActionsList as subActionsList } from '@/screens/content/inbox/ActionsList';
export { ReplyToIssue as replyToIssue } from '@/screens/content/inbox/ReplyToIssue';
export { Thread as thread } from '@/screens/content/inbox/Thread';
export { AnnouncementFullView as announcementFullView } from '@/screens/content/news/AnnouncementFullView';
export { AnnouncementModal as announcementModal } from '@/screens/content/news/AnnouncementModal';
export { Blogs as blogs } from '@/screens/content/news/Blogs';
export { Survey as survey } from '@/screens/content/news/Survey';
export { Surveys as surveys } from '@/screens/content/news/Surveys';
export { Earnings as earnings } from '@/screens/content/pay/Earnings';
export { EarningsList as earningsList } from '@/screens/content/pay/EarningsList';
export { MonthlyHistory as monthlyHistory } from '@/screens/content/pay/MonthlyHistory';
export { MyCourses as myCourses } from '@/screens/content/pay/MyCourses';
export {
  ContactForm as contactAddress,
  ContactForm as contactForm,
} from '@/screens/content/support/ContactForm';
export { LiveChat as livechat } from '@/screens/content/support/LiveChat';
export { AddressSelector as addressSelector } from '@/screens/interpreter/availability/AddressSelector';
export { Availability as availability } from '@/screens/interpreter/availability/Availability';
export { ProjectType as projecttype } from '@/screens/interpreter/availability/ProjectType';
export { ScheduleForm as addAvailabletime } from '@/screens/interpreter/availability/ScheduleForm';
export { TempLocation as templocation } from '@/screens/interpreter/availability/TempLocation';
export { UnavailableTime as subUnavailabletime } from '@/screens/interpreter/availability/UnavailableTime';
export { WeeklySchedules as availabletime } from '@/screens/interpreter/availability/WeeklySchedules';
export {
  AvailabilityCalendar as availableschedules,
  CalendarBooking as subCalendar,
} from '@/screens/interpreter/calendar/CalendarBooking';
export {
  ConflictedBookingConfirmation as conflictedBookingConfirmationModal,
  GroupBookingConfirmation as multiBookingConfirmationModal,
} from '@/screens/interpreter/offers/Confirmation';
export { BookingCancellationModal as bookingCancellationModal } from '@/screens/notifications/BookingCancellationModal';
export { BookingNotificationModal as bookingNotificationModal } from '@/screens/notifications/BookingNotificationModal';
export { CustomNotificationModal as customNotificationModal } from '@/screens/notifications/CustomNotificationModal';
export { EditedBookingModal as editedBookingModal } from '@/screens/notifications/EditedBookingModal';
export {
  JitsiMeetComponent as jitsi,
  JitsiMeetComponent as jitsiMeet,
} from '@/screens/notifications/JitsiMeetComponent';
export { Notifications as tabnotification } from '@/screens/notifications/Notifications';
export { Accessibility as accessibility, AppInfo as appinfo } from '@/screens/profile/AppInfo';
export { BookingPreferences as bookingPreferences } from '@/screens/profile/BookingPreferences';
export { ChangePassword as changePassword } from '@/screens/profile/ChangePassword';
export { MapScreen as map } from '@/screens/profile/MapScreen';
export { NotificationSoundsSetting as notificationSoundsSetting } from '@/screens/profile/NotificationSoundsSetting';
export { PhotoLibrary as photoLibrary } from '@/screens/profile/PhotoLibrary';
export { PreviousCheckins as previousCheckins } from '@/screens/profile/PreviousCheckins';
export { Profile as subProfile } from '@/screens/profile/Profile';
export { ProfileBadge as profileBadge } from '@/screens/profile/ProfileBadge';
export { ProfileFileUpload as profileFileUpload } from '@/screens/profile/ProfileFileUpload';
export { ProfileSettings as profileSettings } from '@/screens/profile/ProfileSettings';
export { CustomerRegistration as customerRegistration } from '@/screens/registration/CustomerRegistration';
export { KalmeoApplication as kalmeoApplication } from '@/screens/registration/KalmeoApplication';
export { KalmeoSuccess as kalmeoSuccess } from '@/screens/registration/KalmeoSuccess';
export { RegistrationInvoice as registrationInvoice } from '@/screens/registration/RegistrationInvoice';
export { RegistrationSelection as registrationSelection } from '@/screens/registration/RegistrationSelection';
export { Slider as subSlider } from '@/screens/content/news/Slider';
export { TermsAndCondition as termsAndCondition } from '@/screens/registration/TermsAndCondition';
export { TranslatorRegistration as translatorRegistration } from '@/screens/registration/TranslatorRegistration';
export {
  BookingExpenses as bookingExpenses,
  SingleExpense as singleExpense,
} from '@/screens/reporting/BookingExpenses';
export { EditSessionTime as editSessionTime } from '@/screens/reporting/EditSessionTime';
export { EditSessionTimeModal as editSessionTimeModal } from '@/screens/reporting/EditSessionTimeModal';
export { ReportExpense as reportExpense } from '@/screens/reporting/ReportExpense';
export { SessionAndTravelTime as sessionAndTravelTime } from '@/screens/reporting/SessionAndTravelTime';
export {
  TravelTime as travelTime,
  TravelTimeForm as travelTimeForm,
} from '@/screens/reporting/TravelTime';
export {
  EditEndTime as editEndTime,
  SessionTime as sessionTime,
  TransportAndExpenses as transportAndExpenses,
} from '@/screens/reporting/mockUps';
export { AddAccount as addAccount } from '@/screens/session/AddAccount';
export { Tenants as tenants } from '@/screens/session/Tenants';
export { ForgotPassword as forgotpassword } from '@/screens/session/ForgotPassword';
export { ResetPassword as resetpassword } from '@/screens/session/ResetPassword';
export { Birthday as birthday } from '@/screens/system/Birthday';
export { CodePushProgress as codePushProgress } from '@/screens/system/CodePushProgress';
export { UnderMaintenance as underMaintenance } from '@/screens/system/UnderMaintenance';
export { Browser as browser } from '@/screens/system/basicScreens';
export { Dictionary as tabdictionary } from '@/screens/translation/Dictionary';
export { WordSearchModal as dictionaryWords } from '@/screens/translation/WordSearchModal';
export { DocumentPickerModal as documentPickerModal } from '@/screens/translation/DocumentPickerModal';
export { PriceQuotationInfo as priceQuotationInfo } from '@/screens/translation/PriceQuotationInfo';
export { PriceQuotationScreen as priceQuotation } from '@/screens/translation/PriceQuotationScreen';
export { SubmitTextTranslation as submitTextTranslation } from '@/screens/translation/SubmitTextTranslation';
export { EditTextTranslation as editTextTranslation } from '@/screens/translation/EditTextTranslation';
export { TextTranslations as subTextTranslations } from '@/screens/translation/TextTranslations';
export { PhraseApp as vtPhrase } from '@/screens/translation/PhraseApp';
export { Scribonyx as scribonyx } from '@/screens/translation/Scribonyx';
