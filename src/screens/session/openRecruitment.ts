import { Config } from '@/core/config';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { openBrowser } from '@/platform/browser';
import { openLink } from '@/platform/links';

/** Shows where interpreters apply: over the app, or where the system opens web pages. */
export async function openRecruitment() {
  const url = Config.RECRUITMENT_URL!;
  try {
    await openBrowser(url).catch(() => openLink(url));
  } catch (error) {
    showAlert(get('APP_NAME'), (error as Error).message, [{ text: get('OK') }]);
  }
}
