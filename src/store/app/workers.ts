import { call } from 'redux-saga/effects';
import { openApp } from '@/core/appHelpers';
import { FontClass } from '@/core/constants';
import { dayjs } from '@/core/dates';
import { hasFields } from '@/core/hasFields';
import { Router } from '@/core/router';
import { AppSettingsStorage, orFailure, type AppSettings } from '@/core/storage';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { DeviceCalendarService } from '../calendar/deviceCalendarService';
import { AppVersionService, type AppVersions } from './versionService';
import { put } from '../kit';

const storage = new AppSettingsStorage();

const classes: unknown[] = Object.values(FontClass);

export function* restoreTextSize() {
  const settings: AppSettings | never[] = yield call([storage, storage.getAppSettings]);
  if (!hasFields(settings)) return;
  const { fontClass } = settings;
  // Anything else would be there again at every start, in all that is drawn.
  const payload = classes.includes(fontClass) ? fontClass : undefined;
  yield put({ type: 'APP_SET_FONT_CLASS', payload });
}

export function* saveTextSize({ payload }: { payload: AppSettings }) {
  storage.setAppSettings(payload);
  yield put({ type: 'APP_SET_FONT_CLASS', payload: payload.fontClass });
}

export function* checkMaintenance() {
  const { fully_closed } = yield call(AppVersionService.checkUnderMaintenance);
  if (!fully_closed) Router.close('underMaintenance');
  else if (Router.currentScene() !== 'underMaintenance')
    setTimeout(() => Router.open('underMaintenance'), 600);
}

export function* checkCalendarAccess() {
  const payload: boolean = yield call(DeviceCalendarService.checkAuthStatus);
  yield put({ type: 'APP_SET_CALENDAR_AUTH_STATUS', payload });
}

const askToUpdate = (isOptional: boolean) =>
  showAlert(get('APP_NAME'), get('NEW_APP_VERSION'), [
    ...(isOptional ? [{ text: get('IGNORE'), style: 'cancel' as const }] : []),
    { text: get('UPDATE'), onPress: () => void openApp() },
  ]);

/** A small step is offered once a week, a larger one at every start. */
export function* checkUpdates() {
  const { difference }: AppVersions = yield call(AppVersionService.updateApp);
  if (difference > 1) return askToUpdate(false);
  if (difference !== 1) return;
  const week = dayjs().week();
  const lastAsked: unknown = yield call(orFailure, storage.getWeekNum);
  if (lastAsked === week) return;
  yield put({ type: 'APP_SET_WEEKNUM', payload: week });
  askToUpdate(true);
}
