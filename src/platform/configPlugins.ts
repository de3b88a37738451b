import { cpSync, readdirSync } from 'node:fs';
import { join } from 'node:path';
import type { ExpoConfig } from 'expo/config';
import {
  CodeGenerator,
  IOSConfig,
  withAndroidManifest,
  withDangerousMod,
  withGradleProperties,
  withMainActivity,
  withXcodeProject,
} from 'expo/config-plugins';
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

/** The permissions that the app declares on Android. */
export const androidPermissions = ({ SIP_SOCKET_PATH }: NativeSettings) => [
  'CALL_PHONE',
  'CAMERA',
  'MODIFY_AUDIO_SETTINGS',
  'RECORD_AUDIO',
  // Google Play requires a reason for this permission. Only calls over the partner's line need it.
  ...(SIP_SOCKET_PATH ? ['READ_PHONE_STATE'] : []),
];

/**
 * The template of Expo declares this permission for development tools. Release builds don't need
 * it, and debug builds declare it themselves.
 */
export const blockedPermissions = ['SYSTEM_ALERT_WINDOW'];

export const infoPlist = ({ SIP_SOCKET_PATH }: NativeSettings, texts: PermissionTexts) => ({
  // Web views can only open links with the schemes in this list.
  LSApplicationQueriesSchemes: ['mailto', 'tel'],
  // Needed because iOS offers to save pictures from its file viewer and from web views.
  NSPhotoLibraryAddUsageDescription: texts.savedPhotos,
  // White icons in the status bar while the app starts. Later, the app sets their colour itself.
  UIStatusBarStyle: 'UIStatusBarStyleLightContent',
  UIViewControllerBasedStatusBarAppearance: true,
  // Lets calls over the partner's phone line continue while the phone is locked.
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
    // The app has no right-to-left language: on devices that use one, its layout would only be
    // mirrored.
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
  // iOS and Android only support https links.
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

/**
 * Raises the size limit of AsyncStorage on Android, which is 6 MB by default. Cached lists and
 * accounts share this database: if it were full, users couldn't sign in.
 */
export const withLargerDatabase = (config: ExpoConfig): ExpoConfig =>
  withGradleProperties(config, (gradle) => {
    const limit = { type: 'property', key: 'AsyncStorage_db_size_in_MB', value: '100' } as const;
    gradle.modResults.push(limit);
    return gradle;
  });

/**
 * Lets web views open mail and phone links. Android 11 and later hide other apps from an app that
 * doesn't declare which links it opens.
 */
export const withLinkQueries = (config: ExpoConfig): ExpoConfig =>
  withAndroidManifest(config, (android) => {
    const openLink = (scheme: string) => ({
      action: [{ $: { 'android:name': 'android.intent.action.VIEW' } }],
      data: [{ $: { 'android:scheme': scheme } }],
    });
    android.modResults.manifest.queries.push({ intent: ['mailto', 'tel'].map(openLink) });
    return android;
  });

const forgetOldLink = `\
    val isFromHistory = (intent.flags and android.content.Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY) != 0
    if (savedInstanceState != null || isFromHistory) intent.data = null`;

const keepNewLink = `\
  override fun onNewIntent(intent: android.content.Intent) {
    setIntent(intent)
    super.onNewIntent(intent)
  }`;

/**
 * Opens each link only once. When Android restores an app that it had closed, it passes the link
 * that originally started the app: `forgetOldLink` removes it. `keepNewLink` stores a link that
 * arrives before the app listens for links.
 */
export const withSingleUseLinks = (config: ExpoConfig): ExpoConfig =>
  withMainActivity(config, (android) => {
    const add = (tag: string, newSrc: string, anchor: RegExp, offset: number) => {
      const src = android.modResults.contents;
      const merged = CodeGenerator.mergeContents({
        tag,
        src,
        newSrc,
        anchor,
        offset,
        comment: '//',
      });
      android.modResults.contents = merged.contents;
    };
    add('old-link', forgetOldLink, /super\.onCreate\(/, 0);
    add('new-link', keepNewLink, /^class MainActivity/, 1);
    return android;
  });

const SOUNDS = 'assets/sounds';

/**
 * Adds the sounds of push notifications to the native projects: the system plays them, not the app.
 */
export const withPushSounds = (config: ExpoConfig): ExpoConfig =>
  withXcodeProject(
    withDangerousMod(config, [
      'android',
      (android) => {
        const { projectRoot, platformProjectRoot } = android.modRequest;
        const raw = join(platformProjectRoot, 'app/src/main/res/raw');
        cpSync(join(projectRoot, SOUNDS), raw, { recursive: true });
        return android;
      },
    ]),
    (ios) => {
      const { projectRoot, platformProjectRoot, projectName } = ios.modRequest;
      const sounds = join(projectRoot, SOUNDS);
      cpSync(sounds, join(platformProjectRoot, projectName!), { recursive: true });
      for (const name of readdirSync(sounds)) {
        const filepath = `${projectName}/${name}`;
        if (!ios.modResults.hasFile(filepath))
          IOSConfig.XcodeUtils.addResourceFileToGroup({
            filepath,
            groupName: projectName!,
            project: ios.modResults,
            isBuildFile: true,
          });
      }
      return ios;
    },
  );
