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

// The app's changes to the native projects. Expo applies them when it generates the projects.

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
 * When Android restores a closed app, it passes the last link again: `forgetOldLink` removes it.
 * `keepNewLink` stores a link that arrives before the app listens for links.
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
