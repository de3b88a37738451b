/**
 * The first screens of a signed-in user, exported by their scene keys, with all sagas, the tab bar
 * and the side menu. On web this is a chunk of its own: import it only in `lazyPart`.
 */
import '@/store';

// The login screen lazy-loads this picker for its language setting.
export { SinglePicker } from '@/components/forms/pickers';
// Loaded early: this modal shows that the connection is lost, and couldn't be loaded then.
export { NotificationModal as notificationModal } from '@/components/overlays/NotificationModal';
export { ToastHost } from '@/components/overlays/ToastHost';
export {
  BookingToReportOn as bookingToReportOn,
  HistoricBooking as subHistoricBooking,
  PlannedBookings as subPlannedBookings,
} from '@/screens/bookings/lists/BookingLists';
export {
  MyBooking as subCustomerMyBooking,
  MyBooking as subTranslatorMyBooking,
} from '@/screens/bookings/lists/MyBooking';
export { TodaysDashboard as dashboard } from '@/screens/interpreter/dashboard/TodaysDashboard';
export { PotentialBooking as subPotentialbooking } from '@/screens/interpreter/offers/PotentialBooking';
export { CustomDrawer as SideMenu } from '@/screens/menu/CustomDrawer';
export { Login as login } from '@/screens/session/Login';
export { BrokenScreen, LoadingScreen as loadingScreen } from '@/screens/system/basicScreens';
export * as startUp from './startUp';
export { TabBar } from './TabBar';

/**
 * Loads the other screens. Don't import them elsewhere: the bundler would copy modules of the main
 * screens into their chunk.
 */
export const fetchOtherScreens = () => import('./otherScreens');
