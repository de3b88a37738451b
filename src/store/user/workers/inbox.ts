import { call } from 'redux-saga/effects';
import { FileTransferService } from '@/core/http/fileTransfer';
import type { UploadResult } from '@/core/http/httpClient';
import { Router } from '@/core/router';
import { attachmentEntries } from '../attachments';
import type { Id, Ticket } from '../records';
import { UserService } from '../services';
import { put } from '../../kit';
import { busy } from '../../kit/busy';
import { quiet, warning } from '../../kit/endings';
import { fetchOwn } from '../../kit/fetchOwn';
import { found } from '../../kit/found';
import { loading } from '../../kit/loading';
import { openFromHere } from '../../kit/openFromHere';

function* loadInbox(): Generator<any, Ticket[], any> {
  const tickets = yield* fetchOwn(UserService.getInbox);
  yield put({ type: 'USER_SET_INBOX', payload: tickets });
  return tickets;
}

/** The comment is sent by then: a thread that can't be loaded anew must not make it look lost. */
function* refreshThread(id: Id) {
  try {
    const thread = (yield* loadInbox()).find((ticket) => ticket.id === id);
    // Another one may be open by now, and the next comment would go there.
    if (thread && Router.params()?.thread?.id === id) Router.refresh({ thread });
  } catch {}
}

export const inboxSagas = [
  ...quiet({
    *USER_GET_INBOX() {
      yield* busy('USER_SET_LOADING', loadInbox());
    },

    *USER_UNREAD_INBOX({ payload: id }) {
      yield* busy('USER_SET_LOADING', call(UserService.unreadInbox, id));
      yield* loadInbox();
    },

    *GET_SENDBOX_ATTACHMENTS({ id, cb }) {
      let path: string | undefined;
      try {
        path = yield call(UserService.getSendBoxAttachment, id);
      } catch {
        // The thread is told by the missing path.
      }
      if (typeof cb === 'function') cb(path);
    },
  }),
  ...warning({
    *GET_INBOX_BY_ID({ payload: id }) {
      const open = openFromHere();
      const thread = yield* loading('NOTIFICATIONS_SET_LOADING', UserService.getInboxById, id);
      open('thread', { thread: found(thread) });
    },

    *USER_SEND_INBOX_COMMENT({ payload: { id, body, attachments, onFinish } }) {
      const send = function* () {
        const uploads: UploadResult[] = yield call(
          FileTransferService.multipleUpload,
          attachments,
          true,
        );
        yield call(UserService.sendInboxComment, {
          id,
          body,
          attachments: attachmentEntries(uploads, 'filename'),
        });
        onFinish?.();
        yield* refreshThread(id);
      };
      yield* busy('USER_SET_LOADING', send());
    },
  }),
];
