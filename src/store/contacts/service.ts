import { ApiEndpoints } from '@/core/http/endpoints';
import { authorised } from '../kit/authorised';
import { parsed } from '../kit/parsed';

/** A question to the agency, which goes to one of its mailboxes. */
export type Inquiry = {
  name: string;
  email: string;
  subject: string;
  message: string;
  /** The mailbox. */
  recipients: string;
};

export const ContactService = {
  send: parsed(
    async (inquiry: Inquiry) => (await authorised.post(ApiEndpoints.contacts, inquiry)).data.data,
  ),
};
