import { ApiEndpoints } from '@/core/endpoints';
import { authorised } from '../authorised';
import { parsed } from '../parsed';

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
