import type { Mail } from './mail';

/** Mail links carry plain text only. */
function textOf(html: string): string {
  const lines = html.replace(/<br\s*\/?>/gi, '\n');
  return new DOMParser().parseFromString(lines, 'text/html').body.textContent ?? '';
}

export async function composeMail({ recipients, subject, html }: Mail): Promise<void> {
  const body = encodeURIComponent(textOf(html));
  const to = recipients.map(encodeURIComponent).join(',');
  window.location.assign(`mailto:${to}?subject=${encodeURIComponent(subject)}&body=${body}`);
}
