import { call } from 'redux-saga/effects';
import { hasFields } from '@/core/hasFields';
import { AccountStore, orFailure } from '@/core/storage';
import { put } from '../kit';
import { busy } from '../kit/busy';
import { quiet, warning } from '../kit/endings';
import { fetchOwn } from '../kit/fetchOwn';
import { found } from '../kit/found';
import { openFromHere } from '../kit/openFromHere';
import type { NewsItem, NewsOptions } from './records';
import { BlogService } from './service';

function* loadList(options?: NewsOptions) {
  const payload = yield* fetchOwn(BlogService.blogs, options);
  yield put({ type: 'BLOG_SET_BLOGS', payload });
}

function* openItem(id: number | string) {
  const open = openFromHere();
  const blog = yield* fetchOwn(BlogService.blog, id);
  open('announcementFullView', { blog: found(blog) });
}

/** The critical item that was shown last, also before a restart; nothing when it can't be read. */
const previousItem = async (): Promise<Partial<NewsItem> | null> => {
  try {
    return JSON.parse(String(await AccountStore.getPreviousUrgentInfo()));
  } catch {
    return null;
  }
};

/** Who wants to see an item that is gone is told so. */
const opening = warning({
  *BLOG_GET_BLOG({ payload }) {
    if (payload?.id) yield* busy('NOTIFICATIONS_SET_LOADING', openItem(payload.id));
  },
});

const refreshing = quiet({
  *BLOG_GET_BLOGS({ payload }) {
    try {
      yield* busy('BLOG_SET_LOADING', loadList(payload));
    } finally {
      payload?.onLoadFinished?.();
    }
  },

  /** A banner that was closed stays closed until another item comes first. */
  *BLOG_GET_URGENT_INFO() {
    const wasClosed = (yield call(orFailure, AccountStore.getIsUrgentInfoClosed)) === true;
    const previous = yield call(previousItem);
    if (hasFields(previous))
      yield put({ type: 'BLOG_SET_PREVIOUS_URGENT_INFO', payload: previous });
    const [first] = yield* fetchOwn(BlogService.urgentInfo);
    if (!first) return;
    const isClosed = wasClosed && String(previous?.id) === String(first.id);
    if (!isClosed) yield put({ type: 'BLOG_SET_URGENT_INFO', payload: first });
    yield put({ type: 'BLOG_SET_IS_URGENT_INFO_CLOSED', payload: isClosed });
  },
});

export const sagas = [...opening, ...refreshing];
