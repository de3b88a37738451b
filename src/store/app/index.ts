/*
 * Handles what the app does with its device and server at large: restoring and saving the text
 * size, showing the maintenance screen, reading the calendar permission and asking for updates.
 * Each saga runs on the action it is named after, and passes results to the state by dispatching
 * another action.
 */
import { call } from '@redux-saga/core/effects';
import { dayjs } from '@/core/dates';
import { Router } from '@/core/router';
import { AppSettingsStorage, errorAsValue } from '@/core/storage';
import { DeviceCalendarService } from '../calendar/deviceCalendar';
import { defineModule, put, surviveSignOut } from '../kit';
import { routeOpenedNotification } from './openedNotification';
import { slice, storedTextSize } from './slice';
import { AppVersionService, askToUpdate, type AppVersions } from './updates';

const storage = new AppSettingsStorage();

export const app = defineModule({
  ...slice,
  sagas: surviveSignOut({
    *APP_ON_INIT() {
      // The result is itself an action, or nothing if there is no size to restore.
      const stored: Awaited<ReturnType<typeof storedTextSize>> = yield call(storedTextSize);
      if (stored) yield put(stored);
    },

    *APP_SAVE_FONT_CLASS({ payload: settings }) {
      yield call(storage.setAppSettings, settings);
      yield put({ type: 'APP_SET_FONT_CLASS', payload: settings.fontClass });
    },

    *APP_SET_SIZE_FACTOR({ factor }) {
      yield call(storage.setAppSettings, { sizeFactor: factor });
    },

    *APP_CHECK_UNDER_MAINTENANCE() {
      const { fully_closed } = yield call(AppVersionService.checkUnderMaintenance);
      // Closes the screen whenever the server isn't fully closed, which includes a server that is
      // only read-only.
      if (!fully_closed) Router.close('underMaintenance');
      else if (Router.currentScene() !== 'underMaintenance')
        setTimeout(() => Router.open('underMaintenance'), 600);
    },

    APP_ON_OPEN_NOTIFICATION: routeOpenedNotification,

    *APP_GET_CALENDAR_AUTH_STATUS() {
      const payload: boolean = yield call(DeviceCalendarService.checkAuthStatus);
      yield put({ type: 'APP_SET_CALENDAR_AUTH_STATUS', payload });
    },

    /**
     * Asks for an update at every start. If the app is only one patch version behind, the update is
     * optional and offered once a week.
     */
    *APP_CHECK_UPDATES() {
      const { difference }: AppVersions = yield call(AppVersionService.updateApp);
      if (difference > 1) return askToUpdate();
      if (difference !== 1) return;
      const week = dayjs().week();
      // A failed read comes back as a value instead of ending the saga. It never equals the week
      // number, so the user is asked.
      const lastAsked: unknown = yield call(errorAsValue, storage.getWeekNum);
      if (lastAsked === week) return;
      // Dispatched before the question, so the week is recorded whatever the user answers.
      yield put({ type: 'APP_SET_WEEKNUM', payload: week });
      askToUpdate({ isOptional: true });
    },

    *APP_SET_WEEKNUM({ payload: week }) {
      yield call(storage.setWeekNum, week);
    },
  }),
});
