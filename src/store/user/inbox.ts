import { AppStore } from '@/core/appStore';
import { call } from '@redux-saga/core/effects';
import { Config } from '@/core/config';
import { dayjs } from '@/core/dates';
import { EventBus } from '@/core/eventBus';
import { client } from '@/core/http/client';
import { ApiEndpoints, hostOf, pathSegment } from '@/core/http/endpoints';
import { extensionOf, extensionOfType, safeName } from '@/core/http/fileNames';
import { ensureFile } from '@/core/http/fileResponses';
import type { UploadResult } from '@/core/http/fileStorage';
import { FileTransferService } from '@/core/http/fileTransfer';
import { parsedError } from '@/core/http/serviceError';
import { ensureSameAccount } from '@/core/http/session';
import { Router } from '@/core/router';
import { persistedItem, StorageKeys } from '@/core/storage';
import { get } from '@/i18n';
import { documentCacheFolder, exists, fetchFile, rename, writeFile } from '@/platform/files';
import {
  authorised,
  bodyOf,
  withSpinner,
  fetchForAccount,
  requireRecord,
  WRITE_ONLY,
  surviveSignOut,
  fetchWithSpinner,
  reconcile,
  createStaleGuard,
  openFromHere,
  parsed,
  put,
  ignoreErrors,
  recordsIn,
  showSuccess,
  showMessageDelayed,
  alertErrors,
  type Saga,
} from '../kit';
import { showSaved } from '../session/account';
import { profiles, storedAccount } from '../session/profiles';
import type {
  Id,
  BookingIssueComment,
  IssueGroups,
  IssueReply,
  NewTicket,
  Survey,
  SurveyResponse,
  Ticket,
  TicketComment,
} from './records';

/**
 * Uploaded files in the format of replies and tickets. The two services name one field differently.
 */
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
 * Conversations with the agency's staff. They are on a separate server, which doesn't know the
 * user's session, so these requests don't use `authorised`.
 */
export const inbox = {
  getInbox: async () => recordsIn<Ticket>(await read(await ownTickets())),
  getUnreadInbox: async () =>
    recordsIn<Ticket>(await read(`${await ownTickets()}&unread=true&all=true%20`)),
  getInboxById: (id: Id): Promise<Ticket> => read(`/inbox/${pathSegment(id)}`),

  /** Marks the ticket as read, despite the function's name. */
  unreadInbox: (id: Id) =>
    client.put(urlOf(ApiEndpoints.inboxTicket(id)), { is_read: 1 }, { headers: headers() }),

  sendInboxComment: (comment: { id: Id; body: string; attachments: object[] }) =>
    write(ApiEndpoints.sendInboxComment(comment.id), comment),

  ticketReplyInbox: (ticket: NewTicket) => write(ApiEndpoints.tickets, ticket),

  /** Downloads an attachment. Returns its path on the device. */
  async getSendBoxAttachment(id: Id): Promise<string> {
    const url = `${hostOf('API_INBOX_BASE_PATH')}/file/${pathSegment(id)}`;
    const response = ensureFile(
      await ensureSameAccount(() => fetchFile(url, { headers: headers() })),
    );
    const folder = documentCacheFolder + ApiEndpoints.attachment;
    const path = `${folder}/${safeName(`${id}.${extensionOfType(response.headers['content-type'])}`)}`;
    if (await exists(path)) return path;
    // Rename it last: an incomplete file under the final name would never be replaced.
    await writeFile(`${path}.part`, response.bytes);
    await rename(`${path}.part`, path);
    return path;
  },
};

/** Questions from the agency about a booking. */
export const issues = {
  myIssues: parsed(async () => {
    const include = 'booking_issue.booking,booking_issue.type,assigned_users';
    const { data } = await authorised.get(`${ApiEndpoints.myIssues}?include=${include}`);
    return recordsIn<BookingIssueComment>(data?.booking_issue_comments);
  }),

  getIssueById: async (id: Id): Promise<{ booking_issue?: Record<string, any> }> => {
    const include = 'booking.customer,translator,booking.assignedTranslator,booking.feedback';
    const path = `${ApiEndpoints.bookingIssues}/${pathSegment(id)}?include=${include}`;
    return (await authorised.get(path)).data;
  },

  replyToIssue: parsed(async ({ id, data }: { id: Id; data: Record<string, unknown> }) => {
    const path = `${ApiEndpoints.bookingIssues}/${pathSegment(id)}/comment`;
    return authorised.post(path, data);
  }),

  /**
   * Sends the answers to a survey. `suvey_id` is the server's misspelt name for the survey's id.
   */
  sendSurvey: parsed((response: SurveyResponse) =>
    authorised.post(ApiEndpoints.submitSurvey(response.suvey_id), response),
  ),
};

/** Whether the user hasn't answered the survey yet, and still can. */
export const isToAnswer = (survey: Survey | null) =>
  survey?.pivot?.status === 'pending' &&
  dayjs(survey.end_date, 'YYYY-MM-DD HH:mm:ss').isAfter(dayjs());

/** Groups what the user has to answer: first the surveys, then the questions by type. */
export function groupIssues(
  comments: BookingIssueComment[],
  surveys?: Survey[] | null,
): IssueGroups {
  const groups: IssueGroups = {};
  const pending = (surveys ?? []).filter(isToAnswer);
  if (pending.length) groups.surveys = { issueTypeName: 'Surveys', issues: pending };

  for (const comment of comments) {
    // The issue of a comment may have been deleted.
    const { solved_at, type } = comment.booking_issue ?? {};
    if (!type || solved_at || comment.actions === 'issue_replied') continue;
    groups[type.type] ??= { issueTypeName: type.type_name, issues: [] };
    groups[type.type].issues.push(comment);
  }
  return groups;
}

function* loadIssues(onLoaded?: () => void) {
  const comments = yield* fetchWithSpinner('USER_SET_IS_FETCHING_MY_ISSUES', issues.myIssues);
  const { userDetails } = AppStore.getState().user;
  const payload = groupIssues(comments, userDetails?.survey);
  yield put({ type: 'USER_SET_MY_ISSUES', payload });
  onLoaded?.();
}

/** Whether two texts are the same. The inbox returns them as HTML. */
const isSameText = (one: unknown, other: unknown) => {
  const [text, otherText] = [one, other].map((value) =>
    String(value ?? '').replace(/<[^<>]*>|&\w+;|[\s<>&"']/g, ''),
  );
  return text === otherText;
};

/**
 * Answers a question, and sends the answer to the inbox as well. Both servers need their own
 * uploads.
 */
function* sendReply(reply: IssueReply, ticket: NewTicket) {
  const { id, attachments } = reply;
  let { data } = reply;
  if (attachments) {
    const { multipleUpload } = FileTransferService;
    const files: UploadResult[] = yield call(multipleUpload, attachments);
    const inboxFiles: UploadResult[] = yield call(multipleUpload, attachments, true);
    data = { ...data, comment_files: attachmentEntries(files, 'file_name') };
    ticket = { ...ticket, attachments: attachmentEntries(inboxFiles, 'filename') };
  }
  const { comment } = data;
  yield* reconcile(
    {
      key: ['reply', data.comment_id],
      desired: { comment, attachments },
      base: { comment: '', attachments: undefined },
      async fetchCurrent() {
        const question = (await issues.myIssues()).find(({ id }) => id === data.comment_id);
        const isAnswered = question?.actions === 'issue_replied';
        return isAnswered && { comment: WRITE_ONLY, attachments: WRITE_ONLY };
      },
      isFinal: true,
      send: () => issues.replyToIssue({ id, data }),
      describeConflict: () => get('ALREADY_RESPONEDED_ISSUE'),
    },
    {
      key: ['reply in the inbox', data.comment_id],
      desired: { comment },
      base: { comment: '' },
      async fetchCurrent() {
        const tickets = (await inbox.getInbox()).filter(({ title }) => title === ticket.title);
        return { comment: WRITE_ONLY, revision: tickets.length };
      },
      // Tickets can't be changed: a corrected answer is sent as a new ticket.
      send: () => inbox.ticketReplyInbox(ticket),
      needsPrevious: true,
    },
  );
}

const sendAnswers = (response: SurveyResponse) =>
  reconcile({
    key: ['survey', response.suvey_id],
    desired: { response },
    async fetchCurrent() {
      const { survey } = (await profiles.user()).user;
      const current = survey?.find((each) => each.id === response.suvey_id);
      const isAnswered = !!current && current.pivot?.status !== 'pending';
      return isAnswered && { response: WRITE_ONLY };
    },
    isFinal: true,
    send: () => issues.sendSurvey(response),
    describeConflict: () => get('SURVEY'),
  });

/** Removes an answered question from the list. A reload follows, but may fail. */
function* removeAnswered(id: Id) {
  const { myIssues } = AppStore.getState().user;
  const groups = Object.entries(myIssues).map(([key, group]) => {
    const issues = (group.issues as { id: Id }[]).filter((issue) => issue.id !== id);
    return [key, { ...group, issues }] as const;
  });
  const payload = Object.fromEntries(groups.filter(([, { issues }]) => issues.length));
  yield put({ type: 'USER_SET_MY_ISSUES', payload: payload as IssueGroups });
  yield put({ type: 'USER_GET_MY_ISSUES' });
}

const issueSagas = [
  ...ignoreErrors({
    *USER_GET_MY_ISSUES({ payload: callback }) {
      if (typeof callback !== 'function') return yield* loadIssues();
      // The list of notifications passes a callback, which opens one of the issues. Show the
      // spinner of that list while the issues load, and a message if that fails.
      try {
        yield* withSpinner('NOTIFICATIONS_SET_LOADING', loadIssues(callback));
      } catch (failure) {
        showMessageDelayed('warning', parsedError(failure).message);
      }
    },

    /** Updates the surveys among the questions to answer: they come with the profile. */
    *USER_SET_USER_DETAILS({ userDetails }) {
      const { surveys: _before, ...questions } = AppStore.getState().user.myIssues;
      const payload = { ...groupIssues([], userDetails.survey), ...questions };
      yield put({ type: 'USER_SET_MY_ISSUES', payload });
    },
  }),
  ...alertErrors({
    *GET_BOOKING_ISSUE_BY_ID({ payload: { id, comment } }) {
      const open = openFromHere();
      const issue = yield* fetchWithSpinner('NOTIFICATIONS_SET_LOADING', issues.getIssueById, id);
      open('subFeedbackOverview', { booking: requireRecord(issue.booking_issue), comment });
    },

    *USER_SEND_SURVEY({ payload }) {
      const { suvey_id: id } = payload;
      yield* withSpinner('USER_SET_LOADING', sendAnswers(payload));
      yield* showSaved(({ survey }) => ({ survey: survey?.filter((each) => each.id !== id) }));
      yield put({ type: 'USER_GET_USER_DETAILS' });
      // Closes the form even if another screen covers it.
      Router.close('survey', ({ survey }) => survey?.id === id);
      showSuccess();
    },

    // `.every`: the user may answer another question before this answer is sent.
    *'USER_SEND_REPLY_TO_ISSUE.every'({ payload, inboxPayload }) {
      const { comment_id: id } = payload.data;
      try {
        yield* withSpinner('USER_SET_LOADING', sendReply(payload, inboxPayload));
      } catch (failure) {
        // Reload the questions: this one may have been answered on another device.
        yield put({ type: 'USER_GET_MY_ISSUES' });
        throw failure;
      }
      yield* removeAnswered(id);
      Router.close('replyToIssue', ({ issue }) => issue?.id === id);
      showSuccess();
    },
  }),
];

const loads = createStaleGuard();

function* loadInbox(): Saga<Ticket[]> {
  const isNews = loads.start();
  const tickets = yield* fetchForAccount(inbox.getInbox);
  if (isNews()) yield put({ type: 'USER_SET_INBOX', payload: tickets });
  return tickets;
}

/** Shows a sent comment in its conversation, also if the inbox can't be reloaded. */
function* showComment(id: Id, body: string) {
  const { inbox: loaded, userDetails } = AppStore.getState().user;
  const updated_at = dayjs().format('YYYY-MM-DD HH:mm:ss');
  const withComment = (ticket: Ticket): Ticket => {
    const comments = ticket.comments ?? [];
    // Use a temporary id: the real one comes with the next reload.
    const comment = { id: -comments.length, body, updated_at, author: userDetails };
    return { ...ticket, updated_at, comments: [comment, ...comments] };
  };
  let tickets: Ticket[];
  try {
    tickets = yield* loadInbox();
  } catch {
    loads.invalidate();
    tickets = loaded.map((ticket) => (ticket.id === id ? withComment(ticket) : ticket));
    yield put({ type: 'USER_SET_INBOX', payload: tickets });
  }
  // Refresh the scene only if it still shows this conversation: the user may have opened another
  // one.
  const shown: Ticket | undefined = Router.params()?.thread;
  if (shown?.id !== id) return;
  Router.refresh({ thread: tickets.find((ticket) => ticket.id === id) ?? withComment(shown) });
}

const threadSagas = [
  ...ignoreErrors({
    *USER_GET_INBOX() {
      yield* withSpinner('USER_SET_LOADING', loadInbox());
    },

    *USER_UNREAD_INBOX({ payload: id }) {
      // Load the new messages first: if that fails, they stay unread.
      yield* loadInbox();
      yield* fetchWithSpinner('USER_SET_LOADING', inbox.unreadInbox, id);
      const { inbox: tickets } = AppStore.getState().user;
      const payload = tickets.map((ticket) =>
        ticket.id === id ? { ...ticket, unread_reply: 0 } : ticket,
      );
      yield put({ type: 'USER_SET_INBOX', payload });
    },

    *GET_SENDBOX_ATTACHMENTS({ id, cb }) {
      let path: string | undefined;
      try {
        path = yield call(inbox.getSendBoxAttachment, id);
      } catch {
        // The screen shows an error if there is no path.
      }
      if (typeof cb === 'function') cb(path);
    },
  }),
  ...alertErrors({
    *GET_INBOX_BY_ID({ payload: id }) {
      const open = openFromHere();
      const thread = yield* fetchWithSpinner('NOTIFICATIONS_SET_LOADING', inbox.getInboxById, id);
      open('thread', { thread: requireRecord(thread) });
    },

    // `.every`: the user may write in another conversation before this comment is sent.
    *'USER_SEND_INBOX_COMMENT.every'({ payload: { id, body, attachments, onFinish } }) {
      yield* withSpinner('USER_SET_LOADING', function* () {
        const { userDetails } = AppStore.getState().user;
        const uploads: UploadResult[] = yield call(
          FileTransferService.multipleUpload,
          attachments,
          true,
        );
        const comment = { id, body, attachments: attachmentEntries(uploads, 'filename') };
        yield* reconcile({
          // Comments can't be changed: a corrected comment is sent as a new one.
          key: ['comment', id, body, attachments],
          desired: { body },
          base: { body: '' },
          async fetchCurrent() {
            const { comments } = await inbox.getInboxById(id);
            const own = recordsIn<TicketComment>(comments ?? []).filter(
              (each) => isSameText(each.body, body) && each.author?.email === userDetails?.email,
            );
            return { body: WRITE_ONLY, revision: own.length };
          },
          send: () => inbox.sendInboxComment(comment),
        });
        onFinish?.();
        yield* showComment(id, body);
      });
    },
  }),
];

const status = persistedItem<unknown>(StorageKeys.LIVECHAT_SESSION_STATUS_KEY);

/** Whether a live chat is open: "true" or "false", as reported by the chat screen. */
export const ChatSessionStorage = { setChatSession: status.set, getChatSession: status.get };

const chatSagas = [
  ...surviveSignOut({
    *USER_SET_CHAT_SESSION_STATUS({ payload }) {
      yield call(ChatSessionStorage.setChatSession, payload);
    },
    // Close the chat. Otherwise it would open for the next user after a restart.
    *USER_LOGOUT() {
      yield call(ChatSessionStorage.setChatSession, false);
    },
  }),
  ...ignoreErrors({
    *USER_GET_CHAT_SESSION_STATUS() {
      const stored = yield call(ChatSessionStorage.getChatSession);
      const status = typeof stored === 'string' && stored;
      yield put({ type: 'USER_SET_CHAT_SESSION_STATUS', payload: status || false });
      if (!status) return;
      EventBus.emit(
        status === 'true' ? 'startChatSoundNotification' : 'stopChatSoundNotification',
        true,
      );
    },
  }),
];

export const inboxSagas = [...issueSagas, ...threadSagas, ...chatSagas];
