/**
 * Checks at compile time that the web version of each module exports the same as the native one.
 * Elsewhere, TypeScript only reads the native version.
 */
type Pair<Native, Web extends Native> = [Native, Web];

export type Pairs = [
  Pair<typeof import('./alert'), typeof import('./alert.web')>,
  Pair<typeof import('./androidPermissions'), typeof import('./androidPermissions.web')>,
  Pair<typeof import('./backKey'), typeof import('./backKey.web')>,
  Pair<typeof import('./calendar'), typeof import('./calendar.web')>,
  Pair<typeof import('./callAudio'), typeof import('./callAudio.web')>,
  Pair<typeof import('./dialer'), typeof import('./dialer.web')>,
  Pair<typeof import('./companion'), typeof import('./companion.ios')>,
  Pair<typeof import('./crash'), typeof import('./crash.web')>,
  Pair<typeof import('./device'), typeof import('./device.web')>,
  Pair<typeof import('./paint'), typeof import('./paint.web')>,
  Pair<typeof import('./files'), typeof import('./files.web')>,
  Pair<typeof import('./formStorage'), typeof import('./formStorage.web')>,
  Pair<typeof import('./geocoder'), typeof import('./geocoder.web')>,
  Pair<typeof import('./links'), typeof import('./links.web')>,
  Pair<typeof import('./locale'), typeof import('./locale.web')>,
  Pair<typeof import('./location'), typeof import('./location.web')>,
  Pair<typeof import('./mail'), typeof import('./mail.web')>,
  Pair<typeof import('./map'), typeof import('./map.web')>,
  Pair<typeof import('./meeting'), typeof import('./meeting.web')>,
  Pair<typeof import('./motion'), typeof import('./motion.web')>,
  Pair<typeof import('./storageEvents'), typeof import('./storageEvents.web')>,
  Pair<typeof import('./siteData'), typeof import('./siteData.web')>,
  Pair<typeof import('./push'), typeof import('./push.web')>,
  Pair<typeof import('./secureStorage'), typeof import('./secureStorage.web')>,
  Pair<typeof import('./sound'), typeof import('./sound.web')>,
  Pair<typeof import('./storage'), typeof import('./storage.web')>,
  Pair<typeof import('./storeVersion'), typeof import('./storeVersion.web')>,
  Pair<typeof import('./updates'), typeof import('./updates.web')>,
  Pair<typeof import('./wheel'), typeof import('./wheel.web')>,
  Pair<typeof import('./webview'), typeof import('./webview.web')>,
];
