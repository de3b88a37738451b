/**
 * What somebody who is signed in sees first, by the keys of its scenes, with all workers and the frame
 * around the scenes. A page fetches it when its login stands; only `later` may import it.
 */
import '@/store';

// The login opens it.
export { SinglePicker } from '@/components/forms/pickers';
// Also says that the connection is gone: it can't be fetched then.
export { NotificationModal as notificationModal } from '@/components/overlays/NotificationModal';
export { ToastHost } from '@/components/overlays/ToastHost';
export {
  BookingToReportOn as bookingToReportOn,
  HistoricBooking as subHistoricBooking,
  MyBooking as subCustomerMyBooking,
  MyBooking as subTranslatorMyBooking,
  PlannedBookings as subPlannedBookings,
} from '@/screens/bookings/lists/BookingLists';
export { TodaysDashboard as dashboard } from '@/screens/interpreter/dashboard/TodaysDashboard';
export { PotentialBooking as subPotentialbooking } from '@/screens/interpreter/offers/PotentialBooking';
export { CustomDrawer as SideMenu } from '@/screens/menu/CustomDrawer';
export { Login as login } from '@/screens/session/Login';
export { BrokenScreen, LoadingScreen as loadingScreen } from '@/screens/system/basicScreens';
export * as startUp from './startUp';
export { TabBar } from './TabBar';

/** The other screens. Asked for from here alone, they bring nothing that is already in this part. */
export const fetchOtherScreens = () => import('./otherScreens');
