import { call } from '@redux-saga/core/effects';
import { AppStore } from '@/core/appStore';
import { hasFields } from '@/core/hasFields';
import { ApiEndpoints, pathSegment } from '@/core/http/endpoints';
import { AccountStore, errorAsValue } from '@/core/storage';
import {
  authorised,
  withSpinner,
  payloadAction,
  requireData,
  defineModule,
  fetchForAccount,
  requireRecord,
  appendPage,
  asSinglePages,
  type PageInfo,
  surviveSignOut,
  locale,
  type Reducers,
  openFromHere,
  pageInfoOf,
  parsed,
  plainAction,
  put,
  ignoreErrors,
  recordsIn,
  set,
  resetState,
  alertErrors,
} from './kit';

/** A news item of the agency. */
export type NewsItem = {
  id: number;
  title: string;
  /** The text of the banner if the item is critical. */
  critical_message?: string | null;
  [field: string]: any;
};

/**
 * The server's response with the items of all pages loaded so far. Read them from `data`: the field
 * `items` is only set before the first load.
 */
export type NewsList = {
  items?: NewsItem[];
  data?: { items: NewsItem[] };
  meta?: PageInfo | null;
};

type NewsOptions = {
  page?: number;
  /** Reloads all pages loaded so far. */
  again?: boolean;
};

const PAGE_SIZE = 10;

/** Selects the news for the user's role: customers and interpreters get different items. */
const roleFilter = () =>
  `filter[tags]=${AppStore.getState().user.isCustomer ? 'customer' : 'translator'}`;

const loadedItems = () => AppStore.getState().blogs.blogs.data?.items ?? [];

export const BlogService = {
  /** Without `page`, loads the first page. Otherwise appends that page to the loaded items. */
  blogs: parsed(async ({ page = 0, again }: NewsOptions = {}): Promise<NewsList> => {
    const pages = again ? Math.ceil(loadedItems().length / PAGE_SIZE) || 1 : 1;
    const paging = `per_page=${pages * PAGE_SIZE}&page=${page > 0 ? page : 1}`;
    const options = `sort=-updated_at&${paging}&filter[status]=2`;
    const response = await authorised.get(
      `${ApiEndpoints.blogs}?${roleFilter()}&filter[locale]=${locale()}&${options}&include=author`,
    );
    const more = recordsIn<NewsItem>(requireData(response).items ?? []);
    const items = page > 0 ? appendPage(loadedItems(), more) : more;
    const info = pageInfoOf(response);
    const meta = pages > 1 ? asSinglePages(info, items.length, PAGE_SIZE) : info;
    return { ...response, meta, data: { ...response.data, items } };
  }),

  /** The critical items, newest first. The banner shows only the first one. */
  urgentInfo: parsed(async (): Promise<NewsItem[]> => {
    const options = 'sort=-updated_at&include=author&filter[is_critical]=true';
    const response = await authorised.get(`${ApiEndpoints.blogs}?${options}&${roleFilter()}`);
    return recordsIn<NewsItem>(requireData(response).items ?? []);
  }),

  blog: parsed(async (id: number | string): Promise<NewsItem | undefined> => {
    const path = `${ApiEndpoints.blogs}/${pathSegment(id)}`;
    const { data } = await authorised.get(
      `${path}?${roleFilter()}&filter[status]=2&include=author`,
    );
    return data.item;
  }),
};

type Banner = NewsItem | Record<string, never>;

type State = {
  loading: boolean;
  blogs: NewsList;
  /** The critical item in the banner on every screen; empty without one. */
  urgentInfo: Banner;
  /** The item in the last banner, as stored on the device. */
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

const reducers: Reducers<State> = {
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

/** The item that the last banner showed, as stored on the device; null if it can't be read. */
const previousItem = async (): Promise<Partial<NewsItem> | null> => {
  try {
    return JSON.parse(String(await AccountStore.getPreviousUrgentInfo()));
  } catch {
    return null;
  }
};

/** The user has tapped a news item: use `alertErrors`, so that they see an error if it is gone. */
const itemSagas = alertErrors({
  *BLOG_GET_BLOG({ payload }) {
    if (payload?.id) yield* withSpinner('NOTIFICATIONS_SET_LOADING', openItem(payload.id));
  },
});

const listSagas = ignoreErrors({
  *BLOG_GET_BLOGS({ payload }) {
    yield* withSpinner('BLOG_SET_LOADING', loadList(payload));
  },

  /** A closed banner stays closed until there is a newer critical item. */
  *BLOG_GET_URGENT_INFO() {
    const wasClosed = (yield call(errorAsValue, AccountStore.getIsUrgentInfoClosed)) === true;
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

/** Stores the last banner, and whether it was closed, for the next start. */
const storageSagas = surviveSignOut({
  *BLOG_SET_URGENT_INFO({ payload: item }) {
    yield call(AccountStore.setPreviousUrgentInfo, JSON.stringify(item));
  },
  *BLOG_SET_IS_URGENT_INFO_CLOSED({ payload: isClosed }) {
    yield call(AccountStore.setIsUrgentInfoClosed, isClosed);
  },
});

const sagas = [...itemSagas, ...listSagas, ...storageSagas];

export const blogs = defineModule({ name: 'blogs', state, actions, reducers, sagas });
