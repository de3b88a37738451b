/*
 * Loads the questions about a user's bookings, groups the open ones with the pending surveys into
 * `myIssues`, and sends the answers. Questions come from the server, surveys from the profile in
 * the store, and `groupIssues` merges both. Replies and survey answers go through `reconcile`,
 * which gets the wanted state, a way to read the current state, and the request to send. The loads
 * and the removal after a reply share one stale guard, so that an outdated response can't bring
 * back an old list. The sagas at the end tie these steps to actions, and decide whether a failure
 * is ignored or shown.
 */
import { call } from '@redux-saga/core/effects';
import { AppStore } from '@/core/appStore';
import { dayjs } from '@/core/dates';
import { ApiEndpoints, pathSegment } from '@/core/http/endpoints';
import type { UploadResult } from '@/core/http/fileStorage';
import { FileTransferService } from '@/core/http/fileTransfer';
import { parsedError } from '@/core/http/serviceError';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import {
  alertErrors,
  authorised,
  createStaleGuard,
  fetchWithSpinner,
  ignoreErrors,
  inParallel,
  openFromHere,
  parsed,
  put,
  reconcile,
  recordsIn,
  requireRecord,
  showMessageDelayed,
  showSuccess,
  withSpinner,
  WRITE_ONLY,
} from '../kit';
import { showSaved } from '../session/account';
import { profiles } from '../session/profiles';
import { attachmentEntries, inboxRequests } from './inbox';
import type {
  BookingIssueComment,
  Id,
  IssueGroups,
  IssueReply,
  NewTicket,
  Survey,
  SurveyResponse,
} from './records';

/** Questions from the agency about a booking. */
export const issueRequests = {
  myIssues: parsed(async () => {
    // `groupIssues` needs `booking_issue.type`: a comment whose issue comes without its type is
    // left out of the list.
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

  sendSurvey: parsed((response: SurveyResponse) =>
    authorised.post(ApiEndpoints.submitSurvey(response.suvey_id), response),
  ),
};

/**
 * The comparison is strict, so a survey whose end date is this very moment no longer counts. For
 * null the result is undefined, which `filter` treats as false.
 */
export const isToAnswer = (survey: Survey | null) =>
  survey?.pivot?.status === 'pending' &&
  dayjs(survey.end_date, 'YYYY-MM-DD HH:mm:ss').isAfter(dayjs());

/** Groups open surveys and questions by type. The surveys come first. */
export function groupIssues(
  comments: BookingIssueComment[],
  surveys?: Survey[] | null,
): IssueGroups {
  const groups: IssueGroups = {};
  // A profile without a survey list counts as having none, and then no `surveys` group is created
  // at all.
  const pending = (surveys ?? []).filter(isToAnswer);
  if (pending.length) groups.surveys = { issueTypeName: 'Surveys', issues: pending };

  for (const comment of comments) {
    // `booking_issue` is null if the issue was deleted.
    const { solved_at, type } = comment.booking_issue ?? {};
    if (!type || solved_at || comment.actions === 'issue_replied') continue;
    // The first open comment of a type creates its group, and later ones join it. Two open
    // comments and a solved one of the same type give one group with two issues; a type with
    // nothing but solved comments gets no group.
    groups[type.type] ??= { issueTypeName: type.type_name, issues: [] };
    groups[type.type].issues.push(comment);
  }
  return groups;
}

const issuesGuard = createStaleGuard();

function* loadIssues(onLoaded?: () => void) {
  // Must run before the request: the order in which loads start, not the order in which they
  // finish, decides which one is the latest.
  const isLatest = issuesGuard.start();
  const comments = yield* fetchWithSpinner(
    'USER_SET_IS_FETCHING_MY_ISSUES',
    issueRequests.myIssues,
  );
  // Read after the request, so that a profile which arrived in the meantime contributes its
  // current surveys.
  const { userDetails } = AppStore.getState().user;
  const payload = groupIssues(comments, userDetails?.survey);
  // An outdated load leaves the store alone but still runs its callback, since a newer load or a
  // removal has taken over the list. If the request throws, the callback doesn't run.
  if (isLatest()) yield put({ type: 'USER_SET_MY_ISSUES', payload });
  onLoaded?.();
}

/**
 * Uploads the files of a reply twice: the inbox is on another server, which has its own file
 * storage.
 */
function* uploadAttachments({ data, attachments }: IssueReply, ticket: NewTicket) {
  if (!attachments) return { data, ticket };
  const { multipleUpload } = FileTransferService;
  const files: UploadResult[] = yield call(multipleUpload, attachments);
  // Both uploads finish before anything is sent, so if this one fails, neither the reply nor the
  // ticket goes out.
  const inboxFiles: UploadResult[] = yield call(multipleUpload, attachments, true);
  return {
    data: { ...data, comment_files: attachmentEntries(files, 'file_name') },
    ticket: { ...ticket, attachments: attachmentEntries(inboxFiles, 'filename') },
  };
}

/**
 * Sends one answer to two places: first as a comment on the booking issue, then as a ticket in the
 * inbox. `needsPrevious` on the second step makes it depend on the first.
 */
function* sendReply(reply: IssueReply, newTicket: NewTicket) {
  const { id, attachments } = reply;
  const { data, ticket } = yield* uploadAttachments(reply, newTicket);
  const { comment } = data;
  yield* reconcile(
    {
      key: ['reply', data.comment_id],
      desired: { comment, attachments },
      base: { comment: '', attachments: undefined },
      async fetchCurrent() {
        // This `id` is that of the comment and hides the outer `id`, which is the booking issue
        // that `replyToIssue` puts in its path. Mixing them up would check the wrong question.
        const question = (await issueRequests.myIssues()).find(({ id }) => id === data.comment_id);
        const isAnswered = question?.actions === 'issue_replied';
        // The list tells that a question was answered but not with which text, so the fields are
        // marked `WRITE_ONLY` instead of being compared. The result is false if the question is
        // unanswered or no longer listed.
        return isAnswered && { comment: WRITE_ONLY, attachments: WRITE_ONLY };
      },
      isFinal: true,
      send: () => issueRequests.replyToIssue({ id, data }),
      describeConflict: () => get('ALREADY_RESPONEDED_ISSUE'),
    },
    {
      key: ['reply in the inbox', data.comment_id],
      desired: { comment },
      base: { comment: '' },
      async fetchCurrent() {
        // Tickets are recognised by their title, and their number serves as the revision: if there
        // were two with this title and there are now three, another one has arrived.
        const tickets = (await inboxRequests.getInbox()).filter(
          ({ title }) => title === ticket.title,
        );
        return { comment: WRITE_ONLY, revision: tickets.length };
      },
      // Tickets can't be changed: a corrected answer is sent as a new ticket.
      send: () => inboxRequests.ticketReplyInbox(ticket),
      needsPrevious: true,
    },
  );
}

const sendAnswers = (response: SurveyResponse) =>
  reconcile({
    key: ['survey', response.suvey_id],
    desired: { response },
    // Asks the server for the profile instead of using the one in the store, which may still show
    // the survey as pending. A survey missing from the profile doesn't count as answered.
    async fetchCurrent() {
      const { survey } = (await profiles.user()).user;
      const current = survey?.find((each) => each.id === response.suvey_id);
      const isAnswered = !!current && current.pivot?.status !== 'pending';
      return isAnswered && { response: WRITE_ONLY };
    },
    isFinal: true,
    send: () => issueRequests.sendSurvey(response),
    describeConflict: () => get('SURVEY'),
  });

/** Removes an answered question from the list at once, because the reload may fail. */
function* removeAnswered(id: Id) {
  // Comes before the list is changed: a load that started before the reply would otherwise put the
  // answered question back.
  issuesGuard.invalidate();
  const { myIssues } = AppStore.getState().user;
  const groups = Object.entries(myIssues).map(([key, group]) => {
    const issues = (group.issues as { id: Id }[]).filter((issue) => issue.id !== id);
    return [key, { ...group, issues }] as const;
  });
  // Drops groups that have become empty, so that no heading without questions remains.
  const payload = Object.fromEntries(groups.filter(([, { issues }]) => issues.length));
  yield put({ type: 'USER_SET_MY_ISSUES', payload: payload as IssueGroups });
  // The reload runs as an action of its own, so its failure doesn't make the reply look failed.
  yield put({ type: 'USER_GET_MY_ISSUES' });
}

declare module '@/core/appStore' {
  interface ActionFields {
    USER_GET_MY_ISSUES: { payload?: () => void };
    USER_SET_MY_ISSUES: { payload: IssueGroups };
    USER_SET_IS_FETCHING_MY_ISSUES: { payload: boolean };
    GET_BOOKING_ISSUE_BY_ID: { payload: { id: Id; comment: string } };
    /**
     * `payload` is the reply to the booking issue, and `inboxPayload` the ticket with the same
     * answer for the inbox.
     */
    USER_SEND_REPLY_TO_ISSUE: { payload: IssueReply; inboxPayload: NewTicket };
    USER_SEND_SURVEY: { payload: SurveyResponse };
  }
}

export const issueSagas = [
  ...ignoreErrors({
    // A reload must not cancel a load with a callback: the pressed notification would open nothing.
    USER_GET_MY_ISSUES: inParallel(function* ({ payload: callback }) {
      if (typeof callback !== 'function') return yield* loadIssues();
      // With a callback, the user has pressed a notification and waits for one of the issues to
      // open: show a spinner, and a message if loading fails.
      try {
        yield* withSpinner('NOTIFICATIONS_SET_LOADING', loadIssues(callback));
      } catch (failure) {
        // The failure is handled here, because the surrounding `ignoreErrors` would leave the
        // waiting user without a message.
        showMessageDelayed('warning', parsedError(failure).message);
      }
    }),

    /**
     * Each loaded profile contains the surveys that the user should answer: copy them to the list
     * of issues.
     */
    *USER_SET_USER_DETAILS({ userDetails }) {
      // Takes the old surveys out first, so that a survey which is answered or has expired
      // disappears. Spreading the new group before the questions keeps surveys at the top.
      const { surveys: _before, ...questions } = AppStore.getState().user.myIssues;
      const payload = { ...groupIssues([], userDetails.survey), ...questions };
      yield put({ type: 'USER_SET_MY_ISSUES', payload });
    },
  }),
  ...alertErrors({
    *GET_BOOKING_ISSUE_BY_ID({ payload: { id, comment } }) {
      const open = openFromHere();
      const issue = yield* fetchWithSpinner(
        'NOTIFICATIONS_SET_LOADING',
        issueRequests.getIssueById,
        id,
      );
      open('subFeedbackOverview', { booking: requireRecord(issue.booking_issue), comment });
    },

    *USER_SEND_SURVEY({ payload }) {
      const { suvey_id: id } = payload;
      yield* withSpinner('USER_SET_LOADING', sendAnswers(payload));
      // Takes the survey out of the shown profile at once; the action below then fetches the real
      // one.
      yield* showSaved(({ survey }) => ({ survey: survey?.filter((each) => each.id !== id) }));
      yield put({ type: 'USER_GET_USER_DETAILS' });
      Router.close('survey', ({ survey }) => survey?.id === id);
      showSuccess();
    },

    USER_SEND_REPLY_TO_ISSUE: inParallel(function* ({ payload, inboxPayload }) {
      const { comment_id: id } = payload.data;
      try {
        yield* withSpinner('USER_SET_LOADING', sendReply(payload, inboxPayload));
      } catch (failure) {
        // Reload the questions: this one may have been answered on another device.
        yield put({ type: 'USER_GET_MY_ISSUES' });
        // Thrown again so that `alertErrors` can report it. This also skips the steps below: the
        // question stays in the list and the form stays open with the user's text.
        throw failure;
      }
      yield* removeAnswered(id);
      // Closes the form only if it shows this question, because the user may have opened another
      // one while the reply was being sent.
      Router.close('replyToIssue', ({ issue }) => issue?.id === id);
      showSuccess();
    }),
  }),
];
