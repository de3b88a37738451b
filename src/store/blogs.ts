import { call } from '@redux-saga/core/effects';
import { AppStore } from '@/core/appStore';
import { hasFields } from '@/core/hasFields';
import { ApiEndpoints, pathSegment } from '@/core/http/endpoints';
import { AccountStore, orFailure } from '@/core/storage';
import {
  authorised,
  bodyOf,
  withSpinner,
  payloadAction,
  requireData,
  defineModule,
  fetchForAccount,
  requireRecord,
  appendPage,
  surviveSignOut,
  locale,
  type Mutations,
  openFromHere,
  parsed,
  plainAction,
  put,
  ignoreErrors,
  recordsIn,
  set,
  resetState,
  alertErrors,
} from './kit';
import type { Paging } from './notifications';

/** A piece of news that the agency publishes. */
export type NewsItem = {
  id: number;
  title: string;
  /** What the banner says of a critical one. */
  critical_message?: string | null;
  [field: string]: any;
};

/** The back-end's answer with the items of all pages loaded so far; before the first, an empty list. */
export type NewsList = {
  items?: NewsItem[];
  data?: { items: NewsItem[] };
  meta?: Paging | null;
};

type NewsOptions = { page?: number };

/** News are written for customers or for interpreters. */
const forRole = () =>
  `filter[tags]=${AppStore.getState().user.isCustomer ? 'customer' : 'translator'}`;

const held = () => AppStore.getState().blogs.blogs.data?.items ?? [];

export const BlogService = {
  /** The first page, or with `page` what is held followed by that page. */
  blogs: parsed(async ({ page = 0 }: NewsOptions = {}): Promise<NewsList> => {
    const options = `sort=-updated_at&per_page=10&page=${page > 0 ? page : 1}&filter[status]=2`;
    const answer = await bodyOf(
      authorised.get(
        `${ApiEndpoints.blogs}?${forRole()}&filter[locale]=${locale()}&${options}&include=author`,
      ),
    );
    const more = recordsIn<NewsItem>(requireData(answer).items ?? []);
    const items = page > 0 ? appendPage(held(), more) : more;
    return { ...answer, data: { ...answer.data, items } };
  }),

  /** The critical items, of which the first is the one to show. */
  urgentInfo: parsed(async (): Promise<NewsItem[]> => {
    const options = 'sort=updated_at&include=author&filter[is_critical]=true';
    const { data } = await authorised.get(`${ApiEndpoints.blogs}?${options}&${forRole()}`);
    return recordsIn<NewsItem>(requireData(data).items ?? []);
  }),

  blog: parsed(async (id: number | string): Promise<NewsItem | undefined> => {
    const path = `${ApiEndpoints.blogs}/${pathSegment(id)}`;
    const { data } = await authorised.get(`${path}?${forRole()}&filter[status]=2&include=author`);
    return data.data.item;
  }),
};

type Banner = NewsItem | Record<string, never>;

type State = {
  loading: boolean;
  blogs: NewsList;
  /** The critical item that the frame of every screen shows; empty when there is none. */
  urgentInfo: Banner;
  /** The one that was shown last, as the device kept it. */
  previousUrgentInfo: Banner;
  isUrgentInfoClosed: boolean;
};

const state: State = {
  loading: false,
  blogs: { items: [], meta: null },
  urgentInfo: {},
  previousUrgentInfo: {},
  isUrgentInfoClosed: false,
};

declare module '@/core/appStore' {
  interface RootState {
    blogs: State;
  }
  interface ActionFields {
    BLOG_GET_BLOGS: { payload?: NewsOptions };
    BLOG_GET_BLOG: { payload: { id?: number | string } };
    BLOG_SET_IS_URGENT_INFO_CLOSED: { payload: boolean };
    BLOG_SET_LOADING: { payload: boolean };
    BLOG_SET_BLOGS: { payload: State['blogs'] };
    BLOG_SET_PREVIOUS_URGENT_INFO: { payload: State['previousUrgentInfo'] };
    BLOG_SET_URGENT_INFO: { payload: State['urgentInfo'] };
  }
}

const actions = {
  getBlogs: payloadAction('BLOG_GET_BLOGS'),
  getBlog: payloadAction('BLOG_GET_BLOG'),
  getUrgentInfo: plainAction('BLOG_GET_URGENT_INFO'),
  setIsUrgentInfoClosed: payloadAction('BLOG_SET_IS_URGENT_INFO_CLOSED'),
};

const mutations: Mutations<State> = {
  BLOG_SET_LOADING: set('loading'),
  BLOG_SET_BLOGS: set('blogs'),
  BLOG_SET_URGENT_INFO: set('urgentInfo'),
  BLOG_SET_PREVIOUS_URGENT_INFO: set('previousUrgentInfo'),
  BLOG_SET_IS_URGENT_INFO_CLOSED: set('isUrgentInfoClosed'),
  BLOG_RESET: resetState(state),
};

function* loadList(options?: NewsOptions) {
  const payload = yield* fetchForAccount(BlogService.blogs, options);
  yield put({ type: 'BLOG_SET_BLOGS', payload });
}

function* openItem(id: number | string) {
  const open = openFromHere();
  const blog = yield* fetchForAccount(BlogService.blog, id);
  open('announcementFullView', { blog: requireRecord(blog) });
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
const opening = alertErrors({
  *BLOG_GET_BLOG({ payload }) {
    if (payload?.id) yield* withSpinner('NOTIFICATIONS_SET_LOADING', openItem(payload.id));
  },
});

const refreshing = ignoreErrors({
  *BLOG_GET_BLOGS({ payload }) {
    yield* withSpinner('BLOG_SET_LOADING', loadList(payload));
  },

  /** A banner that was closed stays closed until another item comes first. */
  *BLOG_GET_URGENT_INFO() {
    const wasClosed = (yield call(orFailure, AccountStore.getIsUrgentInfoClosed)) === true;
    const previous = yield call(previousItem);
    if (hasFields(previous))
      yield put({ type: 'BLOG_SET_PREVIOUS_URGENT_INFO', payload: previous });
    const [first] = yield* fetchForAccount(BlogService.urgentInfo);
    if (!first) return;
    const isClosed = wasClosed && String(previous?.id) === String(first.id);
    if (!isClosed) yield put({ type: 'BLOG_SET_URGENT_INFO', payload: first });
    yield put({ type: 'BLOG_SET_IS_URGENT_INFO_CLOSED', payload: isClosed });
  },
});

/** What the user saw and closed, for the next start. */
const keeping = surviveSignOut({
  *BLOG_SET_URGENT_INFO({ payload: item }) {
    yield call(AccountStore.setPreviousUrgentInfo, JSON.stringify(item));
  },
  *BLOG_SET_IS_URGENT_INFO_CLOSED({ payload: isClosed }) {
    yield call(AccountStore.setIsUrgentInfoClosed, isClosed);
  },
});

const sagas = [...opening, ...refreshing, ...keeping];

export const blogs = defineModule({ name: 'blogs', state, actions, mutations, sagas });
