import type { Mail } from '../mail';
import { mockDevice } from './mockDevice';

export async function composeAsync({ body, ...mail }: Omit<Mail, 'html'> & { body: string }) {
  mockDevice.mails.push({ ...mail, html: body });
}
