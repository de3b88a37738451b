/**
 * Where an ability has one file for the phones and one for the browser, both must offer the same.
 * The compiler reads only the first of them elsewhere, so it compares them here.
 */
type Twin<Phone, Browser extends Phone> = [Phone, Browser];

export type Twins = [
  Twin<typeof import('./alert'), typeof import('./alert.web')>,
  Twin<typeof import('./androidPermissions'), typeof import('./androidPermissions.web')>,
  Twin<typeof import('./backKey'), typeof import('./backKey.web')>,
  Twin<typeof import('./calendar'), typeof import('./calendar.web')>,
  Twin<typeof import('./callAudio'), typeof import('./callAudio.web')>,
  Twin<typeof import('./dialer'), typeof import('./dialer.web')>,
  Twin<typeof import('./companion'), typeof import('./companion.ios')>,
  Twin<typeof import('./crash'), typeof import('./crash.web')>,
  Twin<typeof import('./device'), typeof import('./device.web')>,
  Twin<typeof import('./paint'), typeof import('./paint.web')>,
  Twin<typeof import('./files'), typeof import('./files.web')>,
  Twin<typeof import('./formStorage'), typeof import('./formStorage.web')>,
  Twin<typeof import('./geocoder'), typeof import('./geocoder.web')>,
  Twin<typeof import('./links'), typeof import('./links.web')>,
  Twin<typeof import('./locale'), typeof import('./locale.web')>,
  Twin<typeof import('./location'), typeof import('./location.web')>,
  Twin<typeof import('./mail'), typeof import('./mail.web')>,
  Twin<typeof import('./map'), typeof import('./map.web')>,
  Twin<typeof import('./meeting'), typeof import('./meeting.web')>,
  Twin<typeof import('./motion'), typeof import('./motion.web')>,
  Twin<typeof import('./storageEvents'), typeof import('./storageEvents.web')>,
  Twin<typeof import('./siteData'), typeof import('./siteData.web')>,
  Twin<typeof import('./push'), typeof import('./push.web')>,
  Twin<typeof import('./secureStorage'), typeof import('./secureStorage.web')>,
  Twin<typeof import('./sound'), typeof import('./sound.web')>,
  Twin<typeof import('./storage'), typeof import('./storage.web')>,
  Twin<typeof import('./storeVersion'), typeof import('./storeVersion.web')>,
  Twin<typeof import('./updates'), typeof import('./updates.web')>,
  Twin<typeof import('./wheel'), typeof import('./wheel.web')>,
  Twin<typeof import('./webview'), typeof import('./webview.web')>,
];
