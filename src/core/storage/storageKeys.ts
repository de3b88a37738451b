/** Names of all stored items. Don't change the values: installed apps have data under them. */
export const StorageKeys = {
  APP_SETTINGS_KEY: 'APP_SETTINGS',
  APP_WEEKNUM_KEY: 'APP_WEEKNUM',
  USER_TOKEN_KEY: 'USER_TOKEN',
  USER_KEY: 'USER',
  USER_LANGUAGE: 'USER_LANGUAGE',
  /**
   * The language that the user chose. `USER_LANGUAGE` only contains the values that earlier
   * versions of the app can read: "sv", "en" or "da".
   */
  USER_LANGUAGE_CHOICE: 'USER_LANGUAGE_CHOICE',
  USER_BOOKINGUSERVIEW_PREFERENCE: 'USER_BOOKINGUSERVIEW_PREFERENCE',
  USER_PREVIOUS_URGENT_INFO: 'USER_PREVIOUS_URGENT_INFO',
  USER_IS_URGENT_INFO_CLOSED: 'USER_IS_URGENT_INFO_CLOSED',
  USER_TENANTS: 'USER_TENANTS',
  USER_TENANT: 'USER_TENANT',
  MY_BOOKING_KEY: 'MY_BOOKING',
  POTENTIAL_BOOKING_KEY: 'POTENTIAL_BOOKING',
  MISSED_BOOKING_KEY: 'MISSED_BOOKING_KEY',
  BOOKING_HISTORY_KEY: 'BOOKING_HISTORY',
  PLANNED_BOOKINGS_KEY: 'PLANNED_BOOKINGS_KEY',
  BOOKINGS_TO_REPORT: 'BOOKINGS_TO_REPORT',
  BOOKING_EMAILS_CONFIRMATION: 'BOOKING_EMAILS_CONFIRMATION',
  CALENDER_SYNC: 'CALENDER_SYNC',
  CALENDER_COPIES: 'CALENDER_COPIES',
  UNAVAILABLE_TIME_KEY: 'UNAVAILABLE_TIME',
  AVAILABLE_TIME_KEY: 'AVAILABLE_TIME',
  TEMP_LOCATION_KEY: 'TEMP_LOCATION',
  LANGUAGES_KEY: 'LANGUAGES',
  TRANSLATORS_KEY: 'INTERPRETER',
  TRANSLATOR_LEVELS_KEY: 'INTERPRETER_LEVELS',
  LIVECHAT_SESSION_STATUS_KEY: 'LIVECHAT_SESSION_STATUS_KEY',
  /**
   * The id of the user who last opened the support chat. The chat's web page may still contain
   * their conversation.
   */
  LIVECHAT_VISITOR: 'LIVECHAT_VISITOR',
  // No longer used. Listed because the sign-out must delete what earlier versions have stored.
  APP_TOKEN_KEY: 'APP_TOKEN',
  APP_CODE_KEY: 'APP_CODE',
  USER_META_KEY: 'USER_META',
  USER_PIVOT_KEY: 'USER_PIVOT',
  LIVECHAT_NUM_OF_NEW_MESSAGES_KEY: 'LIVECHAT_NUM_OF_NEW_MESSAGES_KEY',
} as const;

export type StorageKey = (typeof StorageKeys)[keyof typeof StorageKeys];

/** Items that a sign-out doesn't delete: data of the device, and data stored by account. */
export const keptAfterSignOut: StorageKey[] = [
  StorageKeys.APP_SETTINGS_KEY,
  StorageKeys.APP_WEEKNUM_KEY,
  StorageKeys.USER_TOKEN_KEY,
  StorageKeys.USER_KEY,
  StorageKeys.USER_LANGUAGE,
  StorageKeys.USER_LANGUAGE_CHOICE,
  StorageKeys.USER_TENANTS,
  StorageKeys.USER_TENANT,
  StorageKeys.CALENDER_SYNC,
  StorageKeys.CALENDER_COPIES,
  StorageKeys.LANGUAGES_KEY,
  StorageKeys.LIVECHAT_VISITOR,
  // Keep the status of the support chat: the chat continues after a change of tenant. Signing out
  // deletes it separately.
  StorageKeys.LIVECHAT_SESSION_STATUS_KEY,
];

/** Lists that can be deleted if the storage is full, as the server can send them again. */
export const cachedLists: StorageKey[] = [
  StorageKeys.MY_BOOKING_KEY,
  StorageKeys.POTENTIAL_BOOKING_KEY,
  StorageKeys.MISSED_BOOKING_KEY,
  StorageKeys.BOOKING_HISTORY_KEY,
  StorageKeys.PLANNED_BOOKINGS_KEY,
  StorageKeys.BOOKINGS_TO_REPORT,
];
