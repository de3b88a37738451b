import type { Action } from '@/core/appStore';
import { FontClass, LocationPermissionType } from '@/core/constants/app';
import { hasFields } from '@/core/hasFields';
import { AppSettingsStorage } from '@/core/storage';
import { defineSlice, payloadAction, plainAction, set } from '../kit/store';

type LocationPermission = (typeof LocationPermissionType)[keyof typeof LocationPermissionType];

export type AppState = {
  sizeFactor: number;
  /** The text size from 1 to 5. `undefined` means the middle size. */
  fontClass: number | undefined;
  isAppAuthToAccessCalendar: boolean;
  locationPermission: LocationPermission | null;
  /** The number of the week in which the app last suggested an optional update. */
  weekNum: number;
  /**
   * If this is "profile", Back leads to the profile. Set when the user opens a scene from a menu, a
   * tab or a list.
   */
  currentRoute: string;
  previous?: string;
};

const state: AppState = {
  sizeFactor: 1,
  fontClass: FontClass.m,
  isAppAuthToAccessCalendar: false,
  locationPermission: null,
  weekNum: 0,
  currentRoute: '',
};

declare module '@/core/appStore' {
  interface RootState {
    app: AppState;
  }
  interface ActionFields {
    APP_SET_SIZE_FACTOR: { factor: number };
    APP_SAVE_FONT_CLASS: { payload: { fontClass: number } };
    APP_SET_FONT_CLASS: { payload: number | undefined };
    APP_SET_CALENDAR_AUTH_STATUS: { payload: boolean };
    APP_SET_LOCATION_PERMISSION: { payload: LocationPermission };
    APP_SET_WEEKNUM: { payload: number };
    APP_ON_OPEN_NOTIFICATION: { data: unknown };
    APP_ON_RECEIVE_NOTIFICATION: { data: unknown };
    ROUTE_CHANGE: { current: string; previous?: string };
  }
}

export const slice = defineSlice({
  name: 'app',
  state,
  actions: {
    setSizeFactor: (factor: number): Action<'APP_SET_SIZE_FACTOR'> => ({
      type: 'APP_SET_SIZE_FACTOR',
      factor,
    }),
    saveFontClass: payloadAction('APP_SAVE_FONT_CLASS'),
    onInit: plainAction('APP_ON_INIT'),
    onOpenNotification: (data: unknown): Action<'APP_ON_OPEN_NOTIFICATION'> => ({
      type: 'APP_ON_OPEN_NOTIFICATION',
      data,
    }),
    onReceiveNotification: (data: unknown): Action<'APP_ON_RECEIVE_NOTIFICATION'> => ({
      type: 'APP_ON_RECEIVE_NOTIFICATION',
      data,
    }),
    checkCalendarAuthorizationStatus: plainAction('APP_GET_CALENDAR_AUTH_STATUS'),
    setLocationPermission: payloadAction('APP_SET_LOCATION_PERMISSION'),
    checkUpdates: plainAction('APP_CHECK_UPDATES'),
    routeChange: (current: string, previous?: string): Action<'ROUTE_CHANGE'> => ({
      type: 'ROUTE_CHANGE',
      current,
      previous,
    }),
  },
  reducers: {
    APP_SET_SIZE_FACTOR: set('sizeFactor', 'factor'),
    APP_SET_FONT_CLASS: set('fontClass'),
    APP_SET_CALENDAR_AUTH_STATUS: set('isAppAuthToAccessCalendar'),
    APP_SET_LOCATION_PERMISSION: set('locationPermission'),
    APP_SET_WEEKNUM: set('weekNum'),
    ROUTE_CHANGE: (app, { current, previous }) => {
      app.currentRoute = current;
      app.previous = previous;
    },
  },
  keepOnSignOut: [
    'sizeFactor',
    'fontClass',
    'isAppAuthToAccessCalendar',
    'locationPermission',
    'weekNum',
  ],
});

const fontClasses: unknown[] = Object.values(FontClass);

export const storedTextSize = async (): Promise<Action<'APP_SET_FONT_CLASS'> | undefined> => {
  const settings = await new AppSettingsStorage().getAppSettings();
  if (!hasFields(settings)) return undefined;
  const { fontClass } = settings;
  // Ignore corrupt values. The theme converts the text size to a number, which throws an error for
  // some objects: the app would crash at each start.
  return {
    type: 'APP_SET_FONT_CLASS',
    payload: fontClasses.includes(fontClass) ? fontClass : undefined,
  };
};
