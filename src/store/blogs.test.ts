import { AccountStore } from '@/core/storage';
import { app } from '@/core/testing/app';
import { mockDevice } from '@/platform/testing/mockDevice';
import { blogs } from './blogs';
import { notifications } from './notifications';
import { setUpSession, until } from './testing/session';

const { actions } = blogs;
const session = setUpSession({ modules: [blogs, notifications] });
const state = () => session.store.getState().blogs;

const load = (page?: number) => {
  session.store.dispatch(actions.getBlogs({ page }));
  return until(() => !state().loading);
};

test("loads the news of the user's role and language page by page", async () => {
  session.store.dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload: 'sv' });
  await load();
  expect(state().blogs.data!.items.map(({ id }) => id)).toEqual([1, 3]);
  await load(state().blogs.meta!.pagination.current_page + 1);
  expect(state().blogs.data!.items).toHaveLength(2);
  expect(session.requests('/core/blog').map(({ query }) => query)).toEqual([
    expect.objectContaining({ 'filter[tags]': 'translator', 'filter[locale]': 'se', page: '1' }),
    expect.objectContaining({ page: '2' }),
  ]);

  session.server.fail('/core/blog', 500);
  await load();
  expect(state()).toMatchObject({ loading: false, blogs: { data: { items: [{}, {}] } } });

  await session.signIn(101);
  await load();
  expect(session.requests('/core/blog').at(-1)!.query['filter[tags]']).toBe('customer');
});

test('reloads all pages that were loaded before when the news is refreshed', async () => {
  const { blogs: all } = session.server.data;
  for (let id = 10; id < 40; id += 1) all.push({ ...all[0], id });
  await load();
  await load(2);
  session.store.dispatch(actions.getBlogs({ again: true }));
  await until(() => !state().loading);
  expect(state().blogs.data!.items).toHaveLength(20);
  expect(state().blogs.meta!.pagination).toMatchObject({ current_page: 2, total_pages: 4 });
});

test('lists a news item once when it has moved to the next page meanwhile', async () => {
  const { blogs: all } = session.server.data;
  const publish = (id: number) => all.push({ ...all[0], id, updated_at: `2030-01-${id} 08:00:00` });
  for (let id = 10; id < 22; id += 1) publish(id);
  await load();
  publish(22);
  await load(2);
  const ids = state().blogs.data!.items.map(({ id }) => id);
  expect(ids).toEqual([21, 20, 19, 18, 17, 16, 15, 14, 13, 12, 11, 10, 1, 3]);
});

test('opens a requested news item only if it exists', async () => {
  const isLoading = () => session.store.getState().notifications.loading;
  for (const id of [1, 99]) {
    session.store.dispatch(actions.getBlog({ id }));
    expect(isLoading()).toBe(true);
    await until(() => !isLoading());
  }
  expect(app.scenes).toEqual([
    { key: 'announcementFullView', params: { blog: expect.objectContaining({ id: 1 }) } },
  ]);
});

test('opens nothing when the account changes while the news item is loading', async () => {
  const release = session.server.hold('/core/blog');
  session.store.dispatch(actions.getBlog({ id: 1 }));
  await until(() => session.requestLines('/core/blog').length);
  await session.signIn(101);
  release();
  await until(() => !session.store.getState().notifications.loading);
  expect(app.scenes).toEqual([]);
});

describe('urgent news', () => {
  const loadUrgentInfo = async () => {
    session.store.dispatched.length = 0;
    session.store.dispatch(actions.getUrgentInfo());
    await session.store.waitForAction('BLOG_SET_IS_URGENT_INFO_CLOSED');
  };
  const isShown = () => 'id' in state().urgentInfo && !state().isUrgentInfoClosed;

  test('keeps the banner with urgent news closed after a restart, until there is another item', async () => {
    await loadUrgentInfo();
    expect(isShown()).toBe(true);
    session.store.dispatch(actions.setIsUrgentInfoClosed(true));
    expect(isShown()).toBe(false);

    session.store.dispatch({ type: 'BLOG_RESET' });
    await loadUrgentInfo();
    expect(state()).toMatchObject({ urgentInfo: {}, isUrgentInfoClosed: true });

    const [criticalItem] = session.server.data.blogs.filter(({ is_critical }) => is_critical);
    session.server.data.blogs.push({ ...criticalItem, id: 9, updated_at: '2040-01-01 00:00:00' });
    await loadUrgentInfo();
    expect(state().urgentInfo).toMatchObject({ id: 9 });
    expect(isShown()).toBe(true);
  });

  test('keeps the banner closed if the user closes it while the news is reloading', async () => {
    await loadUrgentInfo();
    const release = session.server.hold('is_critical');
    session.store.dispatch(actions.getUrgentInfo());
    await until(() => session.requests('is_critical').length === 2);
    session.store.dispatch(actions.setIsUrgentInfoClosed(true));
    session.store.dispatched.length = 0;
    release();
    await session.store.waitForAction('BLOG_SET_IS_URGENT_INFO_CLOSED');
    expect(isShown()).toBe(false);
  });

  test.each([
    ['was closed before', 'true'],
    ['has a corrupt "closed" flag', '{'],
  ])('shows urgent news whose stored copy is corrupt, even if it %s', async (_state, text) => {
    AccountStore.setPreviousUrgentInfo('{');
    mockDevice.storage.set('@VANTOREL:USER_IS_URGENT_INFO_CLOSED', text);
    await loadUrgentInfo();
    expect(isShown()).toBe(true);
  });
});
