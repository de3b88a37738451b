export const CUSTOMER_ROLE_ID = '2';
export const TRANSLATOR_ROLE_ID = '3';
export const INBOX_KEY = 'development-inbox-key';
export const TENANT_ID = '1';
export const GRANT_TYPE = 'password';

/** App settings that point to the server at this URL, which must end with "/". */
export const appSettingsFor = (url: string): Record<string, string> => ({
  API_PATH: url,
  AUTH_API_PATH: `${url}auth/`,
  CONFIG_API_PATH: `${url}config/`,
  API_INBOX_BASE_PATH: `${url}inbox/`,
  SOCKET_PATH: `${url.replace(/^http/, 'ws')}realtime`,
  SIP_SOCKET_PATH: `${url.replace(/^http/, 'ws')}line`,
  ONE_SIGNAL_KEY: `${url}push`,
  // A fictitious phone number, from a range that is reserved for films and tests.
  SMSNUMBER: '+46313900600',
  INBOX_KEY,
  TENANT_ID,
  GRANT_TYPE,
  CUSTOMER_ROLE_ID,
  TRANSLATOR_ROLE_ID,
  TO_LANGUAGE_ID: '72',
  BASE_URL: url.slice(0, -1),
  LANGUAGES_BASE_URL: url,
  API_DICTIONARY_PATH: `${url}dictionary/`,
  SCRIBONYX_URL: `${url}scribonyx`,
  LIVECHAT_URL: `${url}chat`,
  PHRASE_APP_URL: `${url}phrases`,
  MEETING_URL: `${url}meeting/`,
  FEES_URL: `${url}prices`,
  API_RECRUITMENT_BASE_PATH: `${url}recruitment/`,
  // Without a recruitment website, interpreters apply with a form in the app.
  RECRUITMENT_URL: '',
  VERBIAGE_URL: `${url}verbiage`,
  JOB_APPLICATION_URL: `${url}jobs`,
  GOOGLE_API_PATH: `${url}maps/api/`,
  GOOGLE_KEY_IOS: 'development',
  GOOGLE_KEY_ANDROID: 'development',
});
