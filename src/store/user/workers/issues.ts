import { call, select } from 'redux-saga/effects';
import { FileTransferService } from '@/core/http/fileTransfer';
import type { UploadResult } from '@/core/http/httpClient';
import { parsedError } from '@/core/http/serviceError';
import { attachmentEntries } from '../attachments';
import { groupIssues } from '../issues';
import type { IssueReply, Ticket } from '../records';
import { UserService } from '../services';
import { put } from '../../kit';
import { busy } from '../../kit/busy';
import { quiet, showSuccess, tellSoon, warning } from '../../kit/endings';
import { found } from '../../kit/found';
import { inParts } from '../../kit/inParts';
import { popFrom, sceneInFront } from '../../kit/popFrom';
import { loading } from '../../kit/loading';
import { openFromHere } from '../../kit/openFromHere';

function* loadIssues(onLoaded?: () => void) {
  const comments = yield* loading('USER_SET_IS_FETCHING_MY_ISSUES', UserService.myIssues);
  const { userDetails } = yield select(({ user }) => user);
  const payload = groupIssues(comments, userDetails?.survey);
  yield put({ type: 'USER_SET_MY_ISSUES', payload });
  onLoaded?.();
}

/** The back-end and the inbox service keep files apart, so each gets its own copies. */
function* sendReply(reply: IssueReply, ticket: Ticket) {
  const { id, attachments } = reply;
  let { data } = reply;
  if (attachments) {
    const { multipleUpload } = FileTransferService;
    const files: UploadResult[] = yield call(multipleUpload, attachments);
    const inboxFiles: UploadResult[] = yield call(multipleUpload, attachments, true);
    data = { ...data, comment_files: attachmentEntries(files, 'file_name') };
    ticket = { ...ticket, attachments: attachmentEntries(inboxFiles, 'filename') };
  }
  yield* inParts(
    reply,
    () => UserService.replyToIssue({ id, data }),
    () => UserService.ticketReplyInbox(ticket),
  );
}

export const issueSagas = [
  ...quiet({
    *USER_GET_MY_ISSUES({ payload: callback }) {
      if (typeof callback !== 'function') return yield* loadIssues();
      // Only the notification list waits for the issues, to open one of them.
      try {
        yield* busy('NOTIFICATIONS_SET_LOADING', loadIssues(callback));
      } catch (failure) {
        tellSoon('warning', parsedError(failure).message);
      }
    },
  }),
  ...warning({
    *GET_BOOKING_ISSUE_BY_ID({ payload: { id, comment } }) {
      const open = openFromHere();
      const issue = yield* loading('NOTIFICATIONS_SET_LOADING', UserService.getIssueById, id);
      open('subFeedbackOverview', { booking: found(issue.booking_issue), comment });
    },

    *USER_SEND_REPLY_TO_ISSUE({ payload, inboxPayload }) {
      const scene = sceneInFront();
      yield* busy('USER_SET_LOADING', sendReply(payload, inboxPayload));
      yield put({ type: 'USER_GET_MY_ISSUES' });
      popFrom(scene);
      showSuccess();
    },
  }),
];
