import type { ExpoConfig } from 'expo/config';
import { withGradleProperties } from 'expo/config-plugins';

interface NativeSettings {
  APP_NAME?: string;
  GOOGLE_KEY_IOS?: string;
  GOOGLE_KEY_ANDROID?: string;
  NODE_ENV?: string;
  BASE_URL?: string;
  REGISTER?: string;
}

/** What Android has to know that the app may ask for. */
export const androidPermissions = [
  'CALL_PHONE',
  'CAMERA',
  'MODIFY_AUDIO_SETTINGS',
  'READ_PHONE_STATE',
  'RECORD_AUDIO',
];

/**
 * What the phones' builds need for the abilities in this folder. An iPhone ends an app that asks for
 * something without saying why.
 */
export function nativePlugins(settings: NativeSettings): NonNullable<ExpoConfig['plugins']> {
  const name = settings.APP_NAME ?? 'The app';
  const isReleased = settings.NODE_ENV === 'production' || settings.NODE_ENV === 'staging';
  const microphonePermission = `${name} uses the microphone in video meetings.`;
  const location = `${name} uses your location to suggest addresses and to check you in at a booking`;
  return [
    // Must come first.
    ['onesignal-expo-plugin', { mode: isReleased ? 'production' : 'development' }],
    ['expo-audio', { microphonePermission, enableBackgroundPlayback: false }],
    [
      'expo-calendar',
      {
        calendarPermission: `${name} can write your bookings into your calendar.`,
        remindersPermission: false,
      },
    ],
    ['expo-file-system', { enableFileSharing: true, supportsOpeningDocumentsInPlace: true }],
    [
      'expo-image-picker',
      {
        cameraPermission: `${name} uses the camera for photos that you attach and in video meetings.`,
        photosPermission: `${name} opens your photos so that you can attach one.`,
        microphonePermission,
      },
    ],
    [
      'expo-location',
      {
        locationWhenInUsePermission: `${location}.`,
        locationAlwaysAndWhenInUsePermission: `${location}, also while the app is closed.`,
        locationAlwaysPermission: false,
        locationFullAccuracyPermission: false,
        motionUsagePermission: false,
        isAndroidBackgroundLocationEnabled: true,
        isAndroidForegroundServiceEnabled: false,
      },
    ],
    ['expo-secure-store', { faceIDPermission: false }],
    [
      'react-native-maps',
      {
        iosGoogleMapsApiKey: settings.GOOGLE_KEY_IOS,
        androidGoogleMapsApiKey: settings.GOOGLE_KEY_ANDROID,
      },
    ],
  ];
}

/**
 * The links to the agency's site that phones open in the app, as mails and messages carry them. The
 * site names the app in return: in /.well-known/, in apple-app-site-association and assetlinks.json.
 */
export function siteLinks({ BASE_URL = '', REGISTER }: NativeSettings) {
  // The phones' systems hand over nothing else.
  const host = /^https:\/\/([^/]+)/.exec(BASE_URL)?.[1];
  if (!host) return { associatedDomains: [], intentFilters: [] };
  const places = ['/public/', '/password/reset/', ...(REGISTER === 'true' ? ['/register'] : [])];
  return {
    associatedDomains: [`applinks:${host}`],
    intentFilters: [
      {
        action: 'VIEW',
        autoVerify: true,
        category: ['BROWSABLE', 'DEFAULT'],
        data: places.map((pathPrefix) => ({ scheme: 'https', host, pathPrefix })),
      },
    ],
  };
}

/**
 * Android keeps the cached lists and the accounts in one database, of 6 MB unless told otherwise.
 * A full one would refuse the next sign-in.
 */
export const withRoomForLists = (config: ExpoConfig): ExpoConfig =>
  withGradleProperties(config, (gradle) => {
    const room = { type: 'property', key: 'AsyncStorage_db_size_in_MB', value: '100' } as const;
    gradle.modResults.push(room);
    return gradle;
  });
