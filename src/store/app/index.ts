import { defineModule } from '../kit';
import { lasting } from '../kit/endings';
import { face } from './face';
import { routeOpenedNotification } from './openedNotification';
import {
  checkCalendarAccess,
  checkMaintenance,
  checkUpdates,
  restoreTextSize,
  saveTextSize,
} from './workers';

export const app = defineModule({
  ...face,
  sagas: lasting({
    APP_ON_INIT: restoreTextSize,
    APP_SAVE_FONT_CLASS: saveTextSize,
    APP_CHECK_UNDER_MAINTENANCE: checkMaintenance,
    APP_ON_OPEN_NOTIFICATION: routeOpenedNotification,
    APP_GET_CALENDAR_AUTH_STATUS: checkCalendarAccess,
    APP_CHECK_UPDATES: checkUpdates,
  }),
});
