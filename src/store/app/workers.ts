import { call } from 'redux-saga/effects';
import type { Action } from '@/core/appStore';
import { dayjs } from '@/core/dates';
import { Router } from '@/core/router';
import { AppSettingsStorage, orFailure, type AppSettings } from '@/core/storage';
import { DeviceCalendarService } from '../calendar/deviceCalendarService';
import { keptTextSize } from './keptTextSize';
import { askToUpdate } from './tooOld';
import { AppVersionService, type AppVersions } from './versionService';
import { put } from '../kit';

const storage = new AppSettingsStorage();

export function* restoreTextSize() {
  const kept: Action<'APP_SET_FONT_CLASS'> | undefined = yield call(keptTextSize);
  if (kept) yield put(kept);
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

/** A small step is offered once a week, a larger one at every start. */
export function* checkUpdates() {
  const { difference }: AppVersions = yield call(AppVersionService.updateApp);
  if (difference > 1) return askToUpdate();
  if (difference !== 1) return;
  const week = dayjs().week();
  const lastAsked: unknown = yield call(orFailure, storage.getWeekNum);
  if (lastAsked === week) return;
  yield put({ type: 'APP_SET_WEEKNUM', payload: week });
  askToUpdate(true);
}
