import { call } from '@redux-saga/core/effects';
import { AppStore } from '@/core/appStore';
import { hasFields } from '@/core/hasFields';
import { ApiEndpoints, pathSegment } from '@/core/http/endpoints';
import { AccountStore, errorAsValue } from '@/core/storage';
import {
  alertErrors,
  appendPage,
  asSinglePages,
  authorised,
  defineModule,
  fetchForAccount,
  ignoreErrors,
  locale,
  openFromHere,
  pageInfoOf,
  parsed,
  payloadAction,
  plainAction,
  put,
  recordsIn,
  requireData,
  requireRecord,
  resetState,
  set,
  surviveSignOut,
  withSpinner,
  type PageInfo,
  type Reducers,
} from './kit';

export type NewsItem = {
  id: number;
  title: string;
  /** The text of the banner if the item is critical. */
  critical_message?: string | null;
  [field: string]: any;
};

/**
 * The server's response, with the items of all loaded pages in `data`. The field `items` is only
 * set before the first load.
 */
export type NewsList = {
  items?: NewsItem[];
  data?: { items: NewsItem[] };
  meta?: PageInfo | null;
};

type NewsOptions = {
  page?: number;
  /** Reloads all pages of the news that have been loaded. */
  again?: boolean;
};

const PAGE_SIZE = 10;

const roleFilter = () =>
  `filter[tags]=${AppStore.getState().user.isCustomer ? 'customer' : 'translator'}`;

const loadedItems = () => AppStore.getState().blogs.blogs.data?.items ?? [];

export const BlogService = {
  /** Loads the first page of the news. With `page`, appends that page to the loaded news. */
  blogs: parsed(async ({ page = 0, again }: NewsOptions = {}): Promise<NewsList> => {
    const pages = again ? Math.ceil(loadedItems().length / PAGE_SIZE) || 1 : 1;
    const paging = `per_page=${pages * PAGE_SIZE}&page=${page > 0 ? page : 1}`;
    const options = `sort=-updated_at&${paging}&filter[status]=2`;
    const response = await authorised.get(
      `${ApiEndpoints.blogs}?${roleFilter()}&filter[locale]=${locale()}&${options}&include=author`,
    );
    const newItems = recordsIn<NewsItem>(requireData(response).items ?? []);
    const items = page > 0 ? appendPage(loadedItems(), newItems) : newItems;
    const info = pageInfoOf(response);
    const meta = pages > 1 ? asSinglePages(info, items.length, PAGE_SIZE) : info;
    return { ...response, meta, data: { ...response.data, items } };
  }),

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
  urgentInfo: Banner;
  /** The urgent news from an earlier load, which the device has stored. */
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

const readPreviousItem = async (): Promise<Partial<NewsItem> | null> => {
  try {
    return JSON.parse(String(await AccountStore.getPreviousUrgentInfo()));
  } catch {
    return null;
  }
};

// Show these errors: the user has tapped a news item, which may have been deleted.
const itemSagas = alertErrors({
  *BLOG_GET_BLOG({ payload }) {
    if (payload?.id) yield* withSpinner('NOTIFICATIONS_SET_LOADING', openItem(payload.id));
  },
});

const listSagas = ignoreErrors({
  *BLOG_GET_BLOGS({ payload }) {
    yield* withSpinner('BLOG_SET_LOADING', loadList(payload));
  },

  /** If the user has closed the urgent news, the banner stays closed until there is newer news. */
  *BLOG_GET_URGENT_INFO() {
    const previous = yield call(readPreviousItem);
    if (hasFields(previous))
      yield put({ type: 'BLOG_SET_PREVIOUS_URGENT_INFO', payload: previous });
    const [newest] = yield* fetchForAccount(BlogService.urgentInfo);
    if (!newest) return;
    // Read this after the response: the user may have closed the banner while it was loading.
    const wasClosed = (yield call(errorAsValue, AccountStore.getIsUrgentInfoClosed)) === true;
    const isClosed = wasClosed && String(previous?.id) === String(newest.id);
    if (!isClosed) yield put({ type: 'BLOG_SET_URGENT_INFO', payload: newest });
    yield put({ type: 'BLOG_SET_IS_URGENT_INFO_CLOSED', payload: isClosed });
  },
});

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
