import { existsSync, readFileSync } from 'node:fs';
import { parseEnv } from 'node:util';
import { configs, winterHours } from '../src/core/constants/app.ts';

/** Without these an edition can't start, sign anyone in or be drawn. */
const required = [
  'APP_NAME',
  'ENV',
  // where the agency stands, whose clock is the app's
  'AGENCY_TIME_ZONE',
  'API_PATH',
  'AUTH_API_PATH',
  'CONFIG_API_PATH',
  'API_INBOX_BASE_PATH',
  'SOCKET_PATH',
  'BASE_URL',
  'LANGUAGES_BASE_URL',
  'VERBIAGE_URL',
  'LIVECHAT_URL',
  'PHRASE_APP_URL',
  'JOB_APPLICATION_URL',
  'API_RECRUITMENT_BASE_PATH',
  'TENANT_ID',
  'GRANT_TYPE',
  'CUSTOMER_ROLE_ID',
  'TRANSLATOR_ROLE_ID',
  'TO_LANGUAGE_ID',
  // where the agency is, and whom letters of the contact page go to
  'POSTAL_ADDRESS',
  'GENERAL_EMAIL',
  'NEW_CUSTOMER_EMAIL',
  'FINANCE_EMAIL',
  'THEME_PRIMARY_COLOR',
  'THEME_SECONDARY_COLOR',
  'THEME_LIGHT_PRIMARY_COLOR',
  'THEME_LINEAR_TOP_COLOR',
  'THEME_LINEAR_MIDDLE_COLOR',
  'THEME_LINEAR_BOTTOM_COLOR',
] as const;

/** An edition has the words, tabs and rules of one of these, which its `ENV` names. */
const baseBrands: readonly string[] = [...configs, 'ZEBAPP'];

/** They come from the environment alone: an edition's file is there for all to read. */
const secrets = [
  'INBOX_KEY',
  'ONE_SIGNAL_KEY',
  'GLITCHTIP_DSN',
  'GOOGLE_KEY_IOS',
  'GOOGLE_KEY_ANDROID',
] as const;

const optional = [
  'NODE_ENV',
  // addresses of services
  'GOOGLE_API_PATH',
  'RECRUITMENT_URL',
  'SCRIBONYX_URL',
  'API_DICTIONARY_PATH',
  'STAFFING_URL',
  // the web socket of the partner's telephone line
  'SIP_SOCKET_PATH',
  // pages outside: addresses on a map, public meeting rooms, what interpreters are paid, how to
  // reach the agency
  'MAPS_URL',
  'MEETING_URL',
  'FEES_URL',
  'CONTACT_URL',
  // the stores' pages
  'APPLE_STORE_ID',
  'APPLE_COUNTRY_ORIGIN',
  // whom users call and write to; a code behind the name (SUPPORT_PHONE_DA) is for that language
  'SMSNUMBER',
  'CUSTOMER_CONTACT',
  'TRANSLATOR_CONTACT',
  'SUPPORT_PHONE',
  'SUPPORT_PHONE_DA',
  'SUPPORT_PHONE_NOR',
  'SUPPORT_EMAIL',
  'SUPPORT_EMAIL_DA',
  'SUPPORT_EMAIL_NOR',
  'INTERPRETER_SUPPORT_EMAIL',
  'INTERPRETER_SUPPORT_EMAIL_DA',
  'INTERPRETER_SUPPORT_EMAIL_NOR',
  'EMPLOYED_INTERPRETER_PHONE',
  // the urgent-information box
  'THEME_CRITICAL_MESSAGE_MAIN_COLOR',
  'THEME_CRITICAL_MESSAGE_SECOND_COLOR',
  'THEME_CRITICAL_MESSAGE_TITLE_COLOR',
  'THEME_CRITICAL_MESSAGE_READMORE_COLOR',
] as const;

/** Switches that are on where an edition doesn't say "false" … */
const onByDefault = [
  'NATIVE_CALENDAR',
  'TEXT_TRANSLATION',
  'TRAVEL_TIME_REPORT',
  'BREAK_TIME',
  'INCONVENIENCE_TIME',
  'SHOW_PLANNED_JOBS',
  'SHOW_CUSTOMER_DID_NOT_CALL',
  'DUPLICATE_BOOKING',
  'COST_PDF',
  'EARNINGS',
  'CONVEYING_RESTRICTIONS',
  'LMA',
] as const;

/** … and those that are off where it doesn't say "true". */
const offByDefault = [
  'CONTACT_FORM',
  'REGISTER',
  'MULTI_TENANCY',
  'MULTI_USER',
  'CHECKIN',
  'NEW_NOTIFICATION_PREFERENCE',
  'TRAVEL_TIME_CHOOSE_TRANSPORT',
  'SHOW_MISSED_BOOKINGS',
  'SHOW_SALARY',
  'SHOW_COST_OR_EARNING',
  'SHOW_MAX_TRAVEL_TIME',
  'DICTIONARY',
  'TWENTY_FOUR_HOUR_SETTING',
  'MULTIPLE_BOOKINGS',
  'TEXT_TRANSLATION_INCLUDE_TIME_WHEN_CREATE',
  'DISALLOW_CUSTOMER_TYPES',
  'BLOCK_UNBLOCK_TRANSLATOR',
  'UPLOAD_DOCUMENTS',
  'SHOW_USER_STATISTICS',
  'SHOW_NOTIFICATION_SOUNDS',
  'USE_JITSI_MEET_URL',
  // what a customer may ask for when ordering
  'BOOK_SPECIFIC_LEVEL',
  'BOOK_SPECIFIC_TRANSLATOR',
  'BOOKING_VIDEO_PHYSICAL',
  'BOOKING_SPECIFIC_PREFERENCE',
  'AVAILABILITY',
] as const;

export type SettingName = (
  | typeof required
  | typeof secrets
  | typeof optional
  | typeof onByDefault
  | typeof offByDefault
)[number];
type Settings = Partial<Record<SettingName, string>>;

type Environment = Record<string, string | undefined>;

/**
 * Without them no message is read, no interpreter hears of an offer, and "Call now", which is offered
 * where only a call helps, calls nobody.
 */
const releaseSecrets = ['INBOX_KEY', 'ONE_SIGNAL_KEY', 'SMSNUMBER'] as const;

export const missingSecrets = (settings: Settings) =>
  releaseSecrets.filter((name) => !settings[name]);

const inFiles: readonly string[] = [...required, ...optional, ...onByDefault, ...offByDefault];

/** What an edition needs for what it offers. */
const neededBy = ({ DICTIONARY, TEXT_TRANSLATION, NODE_ENV }: Settings): SettingName[] => [
  ...required,
  ...(DICTIONARY === 'true' ? (['API_DICTIONARY_PATH'] as const) : []),
  ...(TEXT_TRANSLATION === 'true' ? (['SCRIBONYX_URL'] as const) : []),
  // A developer may do without.
  ...(NODE_ENV ? releaseSecrets : []),
];

const inEnvironment = (environment: Environment, name: SettingName) => {
  // Shells have an ENV of their own, which names no edition.
  if (name === 'ENV') return undefined;
  // The bundler writes a NODE_ENV of its own over any other, and never "staging".
  return environment[name === 'NODE_ENV' ? 'APP_NODE_ENV' : name];
};

/**
 * The sign of an edition in a box of 100 by 100, of shapes that are filled or drawn as a line of the given
 * width, and its name as an outline.
 */
export type Logo = {
  sign: { tint: 'main' | 'accent'; d: string; line?: number }[];
  name: { width: number; height: number; d: string };
};

export const assetsOf = (edition: string) => `./assets/${edition.toLowerCase()}`;

export function readLogo(edition: string): Logo {
  const file = `${assetsOf(edition)}/logo.json`;
  if (!existsSync(file))
    throw new Error(
      `The edition ${edition} has no logo and icons yet: npm exec -c 'node scripts/draw-icons.mjs'`,
    );
  return JSON.parse(readFileSync(file, 'utf8'));
}

export const chosenEdition = () => process.env.EDITION || 'QMAPP';

/**
 * The settings of one edition: its file, with environment variables over it.
 * Throws the names of what it needs and lacks, so that no half-set app is ever built.
 */
export function readEdition(edition: string, environment: Environment = process.env): Settings {
  const file = `editions/${edition}.env`;
  if (!existsSync(file)) throw new Error(`There is no edition "${edition}" in editions/`);
  const written = parseEnv(readFileSync(file, 'utf8'));
  const misplaced = Object.keys(written).filter((name) => !inFiles.includes(name));
  if (misplaced.length)
    throw new Error(`${file}: unknown, or a key of the environment: ${misplaced.join(', ')}`);

  const settings: Settings = {};
  for (const name of onByDefault) settings[name] = 'true';
  for (const name of offByDefault) settings[name] = 'false';
  for (const name of [...required, ...secrets, ...optional, ...onByDefault, ...offByDefault]) {
    const value = inEnvironment(environment, name) ?? written[name];
    if (value) settings[name] = value;
  }
  const missing = neededBy(settings).filter((name) => !settings[name]);
  if (missing.length)
    throw new Error(
      `The edition ${edition} lacks ${missing.join(', ')}; keys come from the environment, all others from ${file}`,
    );
  if (!baseBrands.includes(settings.ENV!))
    throw new Error(`${file}: ENV has to be one of ${baseBrands.join(', ')}`);
  if (!(settings.AGENCY_TIME_ZONE! in winterHours))
    throw new Error(
      `${file}: AGENCY_TIME_ZONE has to be one of ${Object.keys(winterHours).join(', ')}`,
    );
  return settings;
}
