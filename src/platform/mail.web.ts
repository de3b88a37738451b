import type { Mail } from './mail';

/** `mailto:` links only support plain text. */
function textOf(html: string): string {
  const lines = html.replace(/<br\s*\/?>/gi, '\n');
  return new DOMParser().parseFromString(lines, 'text/html').body.textContent ?? '';
}

export async function composeMail({ recipients, subject, html }: Mail): Promise<void> {
  const body = encodeURIComponent(textOf(html));
  const to = recipients.map(encodeURIComponent).join(',');
  window.location.assign(`mailto:${to}?subject=${encodeURIComponent(subject)}&body=${body}`);
}
