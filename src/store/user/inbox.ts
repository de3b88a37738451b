import { call } from '@redux-saga/core/effects';
import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { dayjs } from '@/core/dates';
import { client } from '@/core/http/client';
import { ApiEndpoints, hostOf, pathSegment } from '@/core/http/endpoints';
import { extensionOf, extensionOfType, safeName } from '@/core/http/fileNames';
import { ensureFile } from '@/core/http/fileResponses';
import type { UploadResult } from '@/core/http/fileStorage';
import { FileTransferService } from '@/core/http/fileTransfer';
import { ensureSameAccount } from '@/core/http/session';
import { Router } from '@/core/router';
import { documentCacheFolder, exists, fetchFile, rename, writeFile } from '@/platform/files';
import {
  alertErrors,
  bodyOf,
  createStaleGuard,
  fetchForAccount,
  fetchWithSpinner,
  ignoreErrors,
  inParallel,
  openFromHere,
  put,
  reconcile,
  recordsIn,
  requireRecord,
  withSpinner,
  WRITE_ONLY,
  type Saga,
} from '../kit';
import { storedAccount } from '../session/profiles';
import type { Attachments, Id, NewTicket, Ticket, TicketComment } from './records';

/** `nameField` is "filename" for the inbox, and "file_name" for the agency's server. */
export const attachmentEntries = (uploads: UploadResult[], nameField: 'file_name' | 'filename') =>
  uploads.map(({ rawFile, file }) => ({
    key: file.key,
    extension: extensionOf(rawFile),
    [nameField]: 'attachment',
    name: 'attachment',
  }));

const urlOf = (path: string) => `${Config.API_INBOX_BASE_PATH}api${path}`;
const headers = () => ({ token: Config.INBOX_KEY ?? '' });

const read = async (path: string) =>
  (await client.get(urlOf(path), { headers: headers() })).data.data;

const write = (path: string, body: object) =>
  bodyOf(client.post(urlOf(path), body, { headers: headers() }));

const ownTickets = async () => ApiEndpoints.inbox + encodeURIComponent((await storedAccount()).id);

/**
 * Conversations with the agency's staff. They are on a separate server with its own key, so these
 * requests don't use `authorised`.
 */
export const inboxRequests = {
  getInbox: async () => recordsIn<Ticket>(await read(await ownTickets())),
  getUnreadInbox: async () =>
    recordsIn<Ticket>(await read(`${await ownTickets()}&unread=true&all=true%20`)),
  getInboxById: (id: Id): Promise<Ticket> => read(`/inbox/${pathSegment(id)}`),

  /** Marks the ticket as read, despite the name of this function. */
  unreadInbox: (id: Id) =>
    client.put(urlOf(ApiEndpoints.inboxTicket(id)), { is_read: 1 }, { headers: headers() }),

  sendInboxComment: (comment: { id: Id; body: string; attachments: object[] }) =>
    write(ApiEndpoints.sendInboxComment(comment.id), comment),

  ticketReplyInbox: (ticket: NewTicket) => write(ApiEndpoints.tickets, ticket),

  async getSendBoxAttachment(id: Id): Promise<string> {
    const url = `${hostOf('API_INBOX_BASE_PATH')}/file/${pathSegment(id)}`;
    const response = ensureFile(
      await ensureSameAccount(() => fetchFile(url, { headers: headers() })),
    );
    const folder = documentCacheFolder + ApiEndpoints.attachment;
    const path = `${folder}/${safeName(`${id}.${extensionOfType(response.headers['content-type'])}`)}`;
    if (await exists(path)) return path;
    // Write to a temporary name, and rename the file when it is complete: an incomplete file with
    // the final name would count as downloaded.
    await writeFile(`${path}.part`, response.bytes);
    await rename(`${path}.part`, path);
    return path;
  },
};

/** Compares texts without HTML tags, which the inbox adds. */
const isSameText = (one: unknown, other: unknown) => {
  const [text, otherText] = [one, other].map((value) =>
    String(value ?? '').replace(/<[^<>]*>|&\w+;|[\s<>&"']/g, ''),
  );
  return text === otherText;
};

const inboxGuard = createStaleGuard();

function* loadInbox(): Saga<Ticket[]> {
  const isLatest = inboxGuard.start();
  const tickets = yield* fetchForAccount(inboxRequests.getInbox);
  if (isLatest()) yield put({ type: 'USER_SET_INBOX', payload: tickets });
  return tickets;
}

/** Shows a sent comment in its conversation, even if the inbox can't be reloaded. */
function* showComment(id: Id, body: string) {
  const { inbox: loaded, userDetails } = AppStore.getState().user;
  const updated_at = dayjs().format('YYYY-MM-DD HH:mm:ss');
  const withComment = (ticket: Ticket): Ticket => {
    const comments = ticket.comments ?? [];
    // A temporary id, until the inbox is reloaded.
    const comment = { id: -comments.length, body, updated_at, author: userDetails };
    // Keep the ticket's `updated_at`: the device's clock can be ahead of the server's, and newer
    // versions of the ticket would then count as older.
    return { ...ticket, comments: [comment, ...comments] };
  };
  let tickets: Ticket[];
  try {
    tickets = yield* loadInbox();
  } catch {
    inboxGuard.invalidate();
    tickets = loaded.map((ticket) => (ticket.id === id ? withComment(ticket) : ticket));
    yield put({ type: 'USER_SET_INBOX', payload: tickets });
  }
  // Only update the screen if it still shows this conversation: the user may have opened another
  // one.
  const shown: Ticket | undefined = Router.params()?.thread;
  if (shown?.id !== id) return;
  Router.refresh({ thread: tickets.find((ticket) => ticket.id === id) ?? withComment(shown) });
}

function* sendComment(id: Id, body: string, attachments: Attachments) {
  const { userDetails } = AppStore.getState().user;
  const { multipleUpload } = FileTransferService;
  const uploads: UploadResult[] = yield call(multipleUpload, attachments, true);
  const comment = { id, body, attachments: attachmentEntries(uploads, 'filename') };
  yield* reconcile({
    // Comments can't be changed: a corrected comment is sent as a new one.
    key: ['comment', id, body, attachments],
    desired: { body },
    base: { body: '' },
    async fetchCurrent() {
      const { comments } = await inboxRequests.getInboxById(id);
      const sameComments = recordsIn<TicketComment>(comments ?? []).filter(
        (each) => isSameText(each.body, body) && each.author?.email === userDetails?.email,
      );
      return { body: WRITE_ONLY, revision: sameComments.length };
    },
    send: () => inboxRequests.sendInboxComment(comment),
  });
}

declare module '@/core/appStore' {
  interface ActionFields {
    USER_SET_INBOX: { payload: Ticket[] };
    /** `isReload` leaves out the spinner: it would also block the offers and details. */
    USER_GET_INBOX: { isReload?: boolean };
    GET_INBOX_BY_ID: { payload: Id };
    USER_SEND_INBOX_COMMENT: {
      payload: { id: Id; body: string; attachments: Attachments; onFinish?: () => void };
    };
    USER_UNREAD_INBOX: { payload: Id };
    GET_SENDBOX_ATTACHMENTS: { id: Id; cb: (path?: string) => void };
  }
}

export const inboxSagas = [
  ...ignoreErrors({
    *USER_GET_INBOX({ isReload }) {
      if (isReload) yield* loadInbox();
      else yield* withSpinner('USER_SET_LOADING', loadInbox());
    },

    *USER_UNREAD_INBOX({ payload: id }) {
      // Load the new messages first: if that fails, they stay unread.
      yield* loadInbox();
      yield* fetchWithSpinner('USER_SET_LOADING', inboxRequests.unreadInbox, id);
      const { inbox: tickets } = AppStore.getState().user;
      const payload = tickets.map((ticket) =>
        ticket.id === id ? { ...ticket, unread_reply: 0 } : ticket,
      );
      yield put({ type: 'USER_SET_INBOX', payload });
    },

    *GET_SENDBOX_ATTACHMENTS({ id, cb }) {
      let path: string | undefined;
      try {
        path = yield call(inboxRequests.getSendBoxAttachment, id);
      } catch {
        // Ignore the error: without a path, the screen shows a message.
      }
      if (typeof cb === 'function') cb(path);
    },
  }),
  ...alertErrors({
    *GET_INBOX_BY_ID({ payload: id }) {
      const open = openFromHere();
      const thread = yield* fetchWithSpinner(
        'NOTIFICATIONS_SET_LOADING',
        inboxRequests.getInboxById,
        id,
      );
      open('thread', { thread: requireRecord(thread) });
    },

    USER_SEND_INBOX_COMMENT: inParallel(function* ({
      payload: { id, body, attachments, onFinish },
    }) {
      yield* withSpinner('USER_SET_LOADING', function* () {
        yield* sendComment(id, body, attachments);
        onFinish?.();
        yield* showComment(id, body);
      });
    }),
  }),
];
