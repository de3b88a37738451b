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

/** What Android has to know that the app may ask for. */
export const androidPermissions = ({ SIP_SOCKET_PATH }: NativeSettings) => [
  'CALL_PHONE',
  'CAMERA',
  'MODIFY_AUDIO_SETTINGS',
  'RECORD_AUDIO',
  // Stores want a reason for this one, which only calls over the partner's line have.
  ...(SIP_SOCKET_PATH ? ['READ_PHONE_STATE'] : []),
];

/** Lies in the template for the tools of developers, whose builds ask for it themselves. */
export const blockedPermissions = ['SYSTEM_ALERT_WINDOW'];

export const infoPlist = ({ SIP_SOCKET_PATH }: NativeSettings, texts: PermissionTexts) => ({
  // Web pages in the app can only open what is named here.
  LSApplicationQueriesSchemes: ['mailto', 'tel'],
  // An opened file, and each picture in a web page, offers to save it there.
  NSPhotoLibraryAddUsageDescription: texts.savedPhotos,
  // Time and battery stand on the edition's colour from the start; later the app colours them itself.
  UIStatusBarStyle: 'UIStatusBarStyleLightContent',
  UIViewControllerBasedStatusBarAppearance: true,
  // A call goes on while the phone is locked.
  ...(SIP_SOCKET_PATH && { UIBackgroundModes: ['audio'] }),
});

const telephone = ({ camera, microphone }: PermissionTexts): [string, object] => [
  '@config-plugins/react-native-webrtc',
  { cameraPermission: camera, microphonePermission: microphone },
];

/**
 * What the phones' builds need for the abilities in this folder. An iPhone ends an app that asks for
 * something without saying why.
 */
export function nativePlugins(
  settings: NativeSettings,
  texts: PermissionTexts,
  notificationIcon: string,
): NonNullable<ExpoConfig['plugins']> {
  const isReleased = settings.NODE_ENV === 'production' || settings.NODE_ENV === 'staging';
  return [
    // Must come first.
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
    // No text of the app is written from the right: on phones that are, it would only be mirrored.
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
    ...(settings.SIP_SOCKET_PATH ? [telephone(texts)] : []),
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
    // The second lets an iPhone save and offer passwords.
    associatedDomains: [`applinks:${host}`, `webcredentials:${host}`],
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
export const withLargerDatabase = (config: ExpoConfig): ExpoConfig =>
  withGradleProperties(config, (gradle) => {
    const room = { type: 'property', key: 'AsyncStorage_db_size_in_MB', value: '100' } as const;
    gradle.modResults.push(room);
    return gradle;
  });

/** Android shows an app only those others that it names: else a phone number in a web page is dead. */
export const withLinkQueries = (config: ExpoConfig): ExpoConfig =>
  withAndroidManifest(config, (android) => {
    const opened = (scheme: string) => ({
      action: [{ $: { 'android:name': 'android.intent.action.VIEW' } }],
      data: [{ $: { 'android:scheme': scheme } }],
    });
    android.modResults.manifest.queries.push({ intent: ['mailto', 'tel'].map(opened) });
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
 * When Android brings back an app that it had closed, it hands over the link that once started it: people
 * would be led there each time. One that was tapped just now comes after that, before anybody listens.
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

/** A push notification names its sound: a file that the phone's own system has to find, without the app. */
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
