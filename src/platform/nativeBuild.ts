import type { ExpoConfig } from 'expo/config';

interface NativeSettings {
  APP_NAME?: string;
  GOOGLE_KEY_IOS?: string;
  GOOGLE_KEY_ANDROID?: string;
  NODE_ENV?: string;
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
