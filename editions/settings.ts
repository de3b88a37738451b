import { existsSync, readFileSync } from 'node:fs';
import { parseEnv } from 'node:util';
import { configs, winterHours } from '../src/core/constants/app.ts';

type Setting = {
  required?: true;
  requiredBy?: 'DICTIONARY' | 'TEXT_TRANSLATION';
  /** Required in builds for users, but not during development. */
  requiredForRelease?: true;
  /** Only read from the environment, never from the brand's file, which is committed. */
  secret?: true;
  /** The default of a flag. All flags are "true" or "false". */
  flag?: 'true' | 'false';
};

const on = { flag: 'true' } as const;
const off = { flag: 'false' } as const;
const required = { required: true } as const;

const definitions = {
  APP_NAME: required,
  // One of `baseBrands`: the brand uses its texts, tabs and rules.
  ENV: required,
  // "staging" or "production" in builds for users, empty in development. Set it with the
  // environment variable APP_NODE_ENV.
  NODE_ENV: {},
  // The app shows the agency's local time, wherever the user is.
  AGENCY_TIME_ZONE: required,

  // URLs of the server and of other services
  API_PATH: required,
  AUTH_API_PATH: required,
  CONFIG_API_PATH: required,
  API_INBOX_BASE_PATH: required,
  SOCKET_PATH: required,
  LANGUAGES_BASE_URL: required,
  VERBIAGE_URL: required,
  JOB_APPLICATION_URL: required,
  API_RECRUITMENT_BASE_PATH: required,
  API_DICTIONARY_PATH: { requiredBy: 'DICTIONARY' },
  SCRIBONYX_URL: { requiredBy: 'TEXT_TRANSLATION' },
  STAFFING_URL: {},
  GOOGLE_API_PATH: {},
  SIP_SOCKET_PATH: {},
  INBOX_KEY: { secret: true, requiredForRelease: true },
  ONE_SIGNAL_KEY: { secret: true, requiredForRelease: true },
  GLITCHTIP_DSN: { secret: true },
  GOOGLE_KEY_IOS: { secret: true },
  GOOGLE_KEY_ANDROID: { secret: true },

  // Web pages, and the app's entry in the App Store
  BASE_URL: required,
  LIVECHAT_URL: required,
  PHRASE_APP_URL: required,
  RECRUITMENT_URL: {},
  MAPS_URL: {},
  MEETING_URL: {},
  FEES_URL: {},
  CONTACT_URL: {},
  APPLE_STORE_ID: {},
  APPLE_COUNTRY_ORIGIN: {},

  // Ids and other values that the server defines
  TENANT_ID: required,
  GRANT_TYPE: required,
  CUSTOMER_ROLE_ID: required,
  TRANSLATOR_ROLE_ID: required,
  TO_LANGUAGE_ID: required,

  // Contact details. Those with a suffix, such as SUPPORT_PHONE_DA, are for users of that language.
  POSTAL_ADDRESS: required,
  GENERAL_EMAIL: required,
  NEW_CUSTOMER_EMAIL: required,
  FINANCE_EMAIL: required,
  // The agency's phone number. "Call now" dials it, for example when it is too late to cancel a
  // booking in the app.
  SMSNUMBER: { requiredForRelease: true },
  CUSTOMER_CONTACT: {},
  TRANSLATOR_CONTACT: {},
  SUPPORT_PHONE: {},
  SUPPORT_PHONE_DA: {},
  SUPPORT_PHONE_NOR: {},
  SUPPORT_EMAIL: {},
  SUPPORT_EMAIL_DA: {},
  SUPPORT_EMAIL_NOR: {},
  INTERPRETER_SUPPORT_EMAIL: {},
  INTERPRETER_SUPPORT_EMAIL_DA: {},
  INTERPRETER_SUPPORT_EMAIL_NOR: {},
  EMPLOYED_INTERPRETER_PHONE: {},

  // Colours. "Critical messages" are urgent news.
  THEME_PRIMARY_COLOR: required,
  THEME_SECONDARY_COLOR: required,
  THEME_LIGHT_PRIMARY_COLOR: required,
  THEME_LINEAR_TOP_COLOR: required,
  THEME_LINEAR_MIDDLE_COLOR: required,
  THEME_LINEAR_BOTTOM_COLOR: required,
  THEME_CRITICAL_MESSAGE_MAIN_COLOR: {},
  THEME_CRITICAL_MESSAGE_SECOND_COLOR: {},
  THEME_CRITICAL_MESSAGE_TITLE_COLOR: {},
  THEME_CRITICAL_MESSAGE_READMORE_COLOR: {},

  // Accounts
  CONTACT_FORM: off,
  REGISTER: off,
  MULTI_TENANCY: off,
  MULTI_USER: off,
  NEW_NOTIFICATION_PREFERENCE: off,
  SHOW_NOTIFICATION_SOUNDS: off,
  DISALLOW_CUSTOMER_TYPES: off,
  BLOCK_UNBLOCK_TRANSLATOR: off,
  UPLOAD_DOCUMENTS: off,
  SHOW_USER_STATISTICS: off,

  // Ordering
  MULTIPLE_BOOKINGS: off,
  DUPLICATE_BOOKING: on,
  BOOK_SPECIFIC_LEVEL: off,
  BOOK_SPECIFIC_TRANSLATOR: off,
  BOOKING_VIDEO_PHYSICAL: off,
  BOOKING_SPECIFIC_PREFERENCE: off,
  CONVEYING_RESTRICTIONS: on,
  LMA: on,
  TEXT_TRANSLATION: on,
  TEXT_TRANSLATION_INCLUDE_TIME_WHEN_CREATE: off,
  COST_PDF: on,

  // Sessions and interpreters
  AVAILABILITY: off,
  TWENTY_FOUR_HOUR_SETTING: off,
  NATIVE_CALENDAR: on,
  DICTIONARY: off,
  CHECKIN: off,
  USE_JITSI_MEET_URL: off,
  SHOW_PLANNED_JOBS: on,
  SHOW_MISSED_BOOKINGS: off,
  SHOW_CUSTOMER_DID_NOT_CALL: on,
  SHOW_MAX_TRAVEL_TIME: off,
  SHOW_COST_OR_EARNING: off,
  SHOW_SALARY: off,
  EARNINGS: on,
  BREAK_TIME: on,
  INCONVENIENCE_TIME: on,
  TRAVEL_TIME_REPORT: on,
  TRAVEL_TIME_CHOOSE_TRANSPORT: off,
} satisfies Record<string, Setting>;

export type SettingName = keyof typeof definitions;
type Settings = Partial<Record<SettingName, string>>;
type Environment = Record<string, string | undefined>;

const definitionList = Object.entries(definitions) as [SettingName, Setting][];

/**
 * The brands that have their own texts, tabs and rules. Each brand chooses one of these sets with
 * the setting `ENV`.
 */
const baseBrands: readonly string[] = [...configs, 'ZEBAPP'];

/**
 * Returns the names of settings that a release needs, such as the support number, but that have no
 * value.
 */
export const missingForRelease = (settings: Settings) =>
  definitionList
    .filter(([name, { requiredForRelease }]) => requiredForRelease && !settings[name])
    .map(([name]) => name);

const isRequired = (definition: Setting, settings: Settings) =>
  definition.required ||
  (definition.requiredBy && settings[definition.requiredBy] === 'true') ||
  (definition.requiredForRelease && settings.NODE_ENV);

function readVariable(environment: Environment, name: SettingName) {
  // Only read ENV from the brand's file: POSIX shells use this variable for the path of a start-up
  // file.
  if (name === 'ENV') return undefined;
  // Read NODE_ENV from APP_NODE_ENV: Expo sets NODE_ENV itself, and never to "staging".
  return environment[name === 'NODE_ENV' ? 'APP_NODE_ENV' : name];
}

/** The brand's logo as SVG paths: its sign, in a box of 100 by 100, and its name. */
export type Logo = {
  /** With `line`, the shape is drawn as a line of this width. Otherwise it is filled. */
  sign: { tint: 'main' | 'accent'; d: string; line?: number }[];
  name: { width: number; height: number; d: string };
};

export const assetsOf = (edition: string) => `./assets/${edition.toLowerCase()}`;

export function readLogo(edition: string): Logo {
  const file = `${assetsOf(edition)}/logo.json`;
  if (!existsSync(file)) {
    throw new Error(
      `The brand ${edition} has no logo and icons yet: npm exec -c 'node scripts/draw-icons.mjs'`,
    );
  }
  return JSON.parse(readFileSync(file, 'utf8'));
}

export const chosenEdition = () => process.env.EDITION || 'QMAPP';

function readBrandFile(file: string) {
  const values = parseEnv(readFileSync(file, 'utf8'));
  for (const name of Object.keys(values)) {
    const definition = (definitions as Record<string, Setting | undefined>)[name];
    if (!definition) throw new Error(`${file}: unknown setting ${name}`);
    if (definition.secret) {
      throw new Error(`${file}: ${name} is secret, set it in the environment or in .env.local`);
    }
  }
  return values;
}

/**
 * Environment variables take precedence over the brand's file. Throws if a required setting is
 * missing.
 */
export function readEdition(edition: string, environment: Environment = process.env): Settings {
  const file = `editions/${edition}.env`;
  if (!existsSync(file)) throw new Error(`There is no brand "${edition}" in editions/`);
  const fileValues = readBrandFile(file);

  const settings: Settings = {};
  for (const [name, { flag: defaultValue }] of definitionList) {
    const value = (readVariable(environment, name) ?? fileValues[name]) || defaultValue;
    if (value) settings[name] = value;
  }

  const missing = definitionList
    .filter(([name, definition]) => isRequired(definition, settings) && !settings[name])
    .map(([name]) => name);
  if (missing.length) {
    throw new Error(
      `The brand ${edition} lacks ${missing.join(', ')}: set them in ${file}, and secrets in the environment`,
    );
  }
  const checkChoice = (name: SettingName, choices: readonly string[]) => {
    if (choices.includes(settings[name]!)) return;
    throw new Error(`${file}: ${name} has to be one of ${choices.join(', ')}`);
  };
  checkChoice('ENV', baseBrands);
  checkChoice('AGENCY_TIME_ZONE', Object.keys(winterHours));
  return settings;
}
