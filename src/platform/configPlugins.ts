import type { ExpoConfig } from 'expo/config';
import type { PermissionTexts } from './permissionTexts';

interface NativeSettings {
  GOOGLE_KEY_IOS?: string;
  GOOGLE_KEY_ANDROID?: string;
  NODE_ENV?: string;
  THEME_PRIMARY_COLOR?: string;
  BASE_URL?: string;
  REGISTER?: string;
  SIP_SOCKET_PATH?: string;
}

export const androidPermissions = ({ SIP_SOCKET_PATH }: NativeSettings) => [
  'CALL_PHONE',
  'CAMERA',
  'MODIFY_AUDIO_SETTINGS',
  'RECORD_AUDIO',
  // Google Play requires a reason for this permission: only request it for brands with a phone line
  // to the partner agency.
  ...(SIP_SOCKET_PATH ? ['READ_PHONE_STATE'] : []),
];

/**
 * The template of Expo declares this permission for development tools. Release builds don't need
 * it, and debug builds declare it themselves.
 */
export const blockedPermissions = ['SYSTEM_ALERT_WINDOW'];

export const infoPlist = ({ SIP_SOCKET_PATH }: NativeSettings, texts: PermissionTexts) => ({
  // Links in web views can open the mail and phone apps only if this list contains their schemes.
  LSApplicationQueriesSchemes: ['mailto', 'tel'],
  // iOS shows this text when the user saves a picture from its file viewer or a web view. Without
  // the text, the app would crash.
  NSPhotoLibraryAddUsageDescription: texts.savedPhotos,
  // White icons in the status bar while the app starts. Later, the app sets their colour itself.
  UIStatusBarStyle: 'UIStatusBarStyleLightContent',
  UIViewControllerBasedStatusBarAppearance: true,
  // Lets calls over the partner agency's phone line continue while the phone is locked.
  ...(SIP_SOCKET_PATH && { UIBackgroundModes: ['audio'] }),
});

const webRtcPlugin = ({ camera, microphone }: PermissionTexts): [string, object] => [
  '@config-plugins/react-native-webrtc',
  { cameraPermission: camera, microphonePermission: microphone },
];

/**
 * The config plugins that the modules in this folder need. The texts are required: iOS terminates
 * an app that requests access without giving a reason.
 */
export function nativePlugins(
  settings: NativeSettings,
  texts: PermissionTexts,
  notificationIcon: string,
): NonNullable<ExpoConfig['plugins']> {
  const isReleased = settings.NODE_ENV === 'production' || settings.NODE_ENV === 'staging';
  return [
    // OneSignal requires that its plugin is the first one.
    [
      'onesignal-expo-plugin',
      {
        mode: isReleased ? 'production' : 'development',
        smallIcons: [notificationIcon],
        smallIconAccentColor: settings.THEME_PRIMARY_COLOR,
      },
    ],
    ['expo-audio', { microphonePermission: texts.microphone, enableBackgroundPlayback: false }],
    ['expo-calendar', { calendarPermission: texts.calendar, remindersPermission: false }],
    ['expo-file-system', { enableFileSharing: true, supportsOpeningDocumentsInPlace: true }],
    [
      'expo-image-picker',
      {
        cameraPermission: texts.camera,
        photosPermission: texts.photos,
        microphonePermission: texts.microphone,
      },
    ],
    // Turn off right-to-left layouts: the app has no texts in such a language.
    ['expo-localization', { supportsRTL: false }],
    [
      'expo-location',
      {
        locationWhenInUsePermission: texts.location,
        locationAlwaysAndWhenInUsePermission: texts.locationAlways,
        locationAlwaysPermission: false,
        locationFullAccuracyPermission: false,
        motionUsagePermission: false,
        isAndroidBackgroundLocationEnabled: true,
        isAndroidForegroundServiceEnabled: false,
      },
    ],
    ...(settings.SIP_SOCKET_PATH ? [webRtcPlugin(texts)] : []),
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
 * Lets links to the agency's website open in the app. The website must also name the app, in
 * `/.well-known/apple-app-site-association` and `/.well-known/assetlinks.json`.
 */
export function siteLinks({ BASE_URL = '', REGISTER }: NativeSettings) {
  // iOS and Android only open a website's links in an app if the website uses https.
  const host = /^https:\/\/([^/]+)/.exec(BASE_URL)?.[1];
  if (!host) return { associatedDomains: [], intentFilters: [] };
  const paths = ['/public/', '/password/reset/', ...(REGISTER === 'true' ? ['/register'] : [])];
  return {
    // `webcredentials` lets iOS save passwords and fill them in.
    associatedDomains: [`applinks:${host}`, `webcredentials:${host}`],
    intentFilters: [
      {
        action: 'VIEW',
        autoVerify: true,
        category: ['BROWSABLE', 'DEFAULT'],
        data: paths.map((pathPrefix) => ({ scheme: 'https', host, pathPrefix })),
      },
    ],
  };
}
