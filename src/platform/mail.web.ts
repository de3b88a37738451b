import { openAppUrl } from './leavePage';
import type { Mail } from './mail';

/** Converts HTML to plain text, because `mailto:` links support nothing else. */
function textOf(html: string): string {
  const lines = html.replace(/<br\s*\/?>/gi, '\n');
  return new DOMParser().parseFromString(lines, 'text/html').body.textContent ?? '';
}

/** How long to wait for an e-mail program to open. After that, the computer probably has none. */
const OPENING_TIMEOUT_MS = 2000;

/** Browsers don't report whether another program has opened, but the page loses the focus then. */
const leavesPage = () =>
  new Promise<boolean>((resolve) => {
    window.addEventListener('blur', () => resolve(true), { once: true });
    document.addEventListener('visibilitychange', () => resolve(true), { once: true });
    setTimeout(() => resolve(false), OPENING_TIMEOUT_MS);
  });

export async function composeMail({ recipients, subject, html }: Mail): Promise<void> {
  const body = encodeURIComponent(textOf(html));
  const to = recipients.map(encodeURIComponent).join(',');
  const hasOpened = leavesPage();
  openAppUrl(`mailto:${to}?subject=${encodeURIComponent(subject)}&body=${body}`);
  if (!(await hasOpened)) throw new Error('No e-mail program has opened');
}
