import { composeAsync } from 'expo-mail-composer';

export interface Mail {
  recipients: string[];
  subject: string;
  html: string;
}

/** Opens the mail composer. Fails if the device has no mail account. */
export async function composeMail({ recipients, subject, html }: Mail): Promise<void> {
  await composeAsync({ recipients, subject, body: html, isHtml: true });
}
