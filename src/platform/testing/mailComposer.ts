import type { Mail } from '../mail';
import { phone } from './phone';

export async function composeAsync({ body, ...mail }: Omit<Mail, 'html'> & { body: string }) {
  phone.mails.push({ ...mail, html: body });
}
