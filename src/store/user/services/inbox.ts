import { client } from '@/core/http/backend';
import { Config } from '@/core/config';
import { ApiEndpoints, hostOf, pathSegment } from '@/core/http/endpoints';
import {
  documentsFolder,
  exists,
  fetchFile,
  makeFolder,
  rename,
  writeBase64,
} from '@/platform/files';
import { extensionOfType, safeName } from '../fileNames';
import type { Id, Ticket } from '../records';
import { ensureFile } from './ensureFile';
import { storedAccount } from '../../session/storedAccount';

const addressOf = (path: string) => `${Config.API_INBOX_BASE_PATH}api${path}`;
const headers = () => ({ token: Config.INBOX_KEY ?? '' });

const read = async (path: string) =>
  (await client.get(addressOf(path), { headers: headers() })).data.data;

const ownTickets = async () => ApiEndpoints.inbox + encodeURIComponent((await storedAccount()).id);

/**
 * Support conversations live in a service of their own, which knows nothing of the user's session
 * or the back-end's maintenance. Its failures come as they are.
 */
export const inbox = {
  getInbox: async (): Promise<Ticket[]> => read(await ownTickets()),
  getUnreadInbox: async (): Promise<Ticket[]> =>
    read(`${await ownTickets()}&unread=true&all=true%20`),
  getInboxById: (id: Id): Promise<Ticket> => read(`/inbox/${pathSegment(id)}`),

  /** Marks the ticket as read, whatever the name says. */
  unreadInbox: (id: Id) =>
    client.put(addressOf(ApiEndpoints.inboxTicket(id)), { is_read: 1 }, { headers: headers() }),

  sendInboxComment: (comment: { id: Id; body: string; attachments: object[] }) =>
    client.post(addressOf(ApiEndpoints.sendInboxComment(comment.id)), comment, {
      headers: headers(),
    }),

  ticketReplyInbox: (ticket: Ticket) =>
    client.post(addressOf(ApiEndpoints.tickets), ticket, { headers: headers() }),

  /** Gives the path of the attachment on the device. */
  async getSendBoxAttachment(id: Id): Promise<string> {
    const address = `${hostOf('API_INBOX_BASE_PATH')}/file/${pathSegment(id)}`;
    const answer = ensureFile(await fetchFile(address, { headers: headers() }));
    const folder = documentsFolder + ApiEndpoints.attachment;
    const path = `${folder}/${safeName(`${id}.${extensionOfType(answer.headers['content-type'])}`)}`;
    if (await exists(path)) return path;
    await makeFolder(folder);
    // Whole or not at all: what stands under the name is never fetched again.
    await writeBase64(`${path}.part`, answer.data);
    await rename(`${path}.part`, path);
    return path;
  },
};
