import { act, fireEvent, screen } from '@testing-library/react-native';
import { waitUntil } from '@/components/testing/waitUntil';
import { render } from '@/components/testing/render';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import * as links from '@/platform/links';
import { setUpSession } from '@/store/testing/session';
import { AnnouncementFullView } from './AnnouncementFullView';
import { AnnouncementModal } from './AnnouncementModal';
import { Blogs } from './Blogs';

const session = setUpSession();
const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));
const setLanguage = (language: string) =>
  act(() => session.store.dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload: language }));
beforeEach(() => setLanguage('en'));

const blog = {
  id: 5,
  title: 'Short',
  content: '<p>Read <b>this</b></p><p><a href="https://example.com/a">there</a></p>',
  blog_contents: [{ title: 'Kort', content: '<p>Läs</p>' }],
  created_at: '2026-03-04 10:00:00',
};

/** Opens a list of 12 news items, of which the first page contains 10. */
const openNews = async () => {
  const [first] = session.server.data.blogs;
  session.server.data.blogs = Array.from({ length: 12 }, (_, index) => ({
    ...first,
    id: index + 1,
    title: `Item ${index + 1}`,
    category: [['Nyheter', 'Tider'], 'Akut'][index] ?? null,
  }));
  await render(<Blogs />, session.store);
  await waitUntil(() => screen.queryByText('Item 1'));
};
const reachEnd = () => fireEvent(screen.getByText('Item 1'), 'endReached');

test('loads more news at the end of the list until the last page', async () => {
  await openNews();
  expect(screen.getByText('Nyheter, Tider')).toBeTruthy();
  expect(screen.getByText('Akut')).toBeTruthy();
  const pages = () =>
    session.requests('GET /api/v3/core/blog').flatMap(({ query }) => query.page ?? []);
  await reachEnd();
  await waitUntil(() => session.store.getState().blogs.blogs.data?.items.length === 12);
  await reachEnd();
  expect(pages()).toEqual(['1', '2']);

  await fireEvent.press(screen.getByText('Item 1'));
  expect(app.scenes.at(-1)).toMatchObject({
    key: 'announcementFullView',
    params: { blog: { id: 1 } },
  });
});

test('offers a retry at the end of the news if the next page fails to load', async () => {
  await openNews();
  session.server.fail('/core/blog', 500);
  await reachEnd();
  const retry = await screen.findByRole('button', { name: new RegExp(get('NETWORK_ERROR')) });
  expect(screen.queryByRole('alert')).toBeNull();
  session.server.clearFaults();
  await fireEvent.press(retry);
  await waitUntil(() => screen.queryByText('Item 12'));

  // An error of a later reload is shown at the top again.
  session.server.fail('/core/blog', 500);
  await act(() => void session.store.dispatch({ type: 'BLOG_GET_BLOGS' }));
  await screen.findByRole('alert');
  expect(screen.queryByRole('button', { name: new RegExp(get('NETWORK_ERROR')) })).toBeNull();
});

test("shows a news item in the user's language, and opens its links in the browser", async () => {
  const opened = jest.spyOn(links, 'openLink').mockImplementation(async () => {});
  await render(<AnnouncementFullView blog={blog} />, session.store);
  expect(screen.getByText('4 March 2026')).toBeTruthy();
  await fireEvent.press(screen.getByText('there'));
  expect(opened).toHaveBeenCalledWith('https://example.com/a');

  await setLanguage('sv');
  expect(screen.getByRole('heading', { name: 'Kort' })).toBeTruthy();
  await screen.rerender(<AnnouncementFullView blog={{ ...blog, blog_contents: [] }} />);
  expect(screen.getByRole('heading', { name: 'Short' })).toBeTruthy();
});

test("shows an announcement's preview without HTML tags, and opens its full text", async () => {
  app.scenes.push({ key: 'dashboard' }, { key: 'announcementModal' });
  await render(<AnnouncementModal blog={blog} />, session.store);
  expect(screen.getByText('Read this there')).toBeTruthy();
  await press(get('READ_MORE'));
  expect(app.scenes.map(({ key }) => key)).toEqual([
    'dashboard',
    'announcementModal',
    'announcementFullView',
  ]);
  app.scenes.pop();
  await press(get('CLOSE'));
  expect(app.scenes.map(({ key }) => key)).toEqual(['dashboard']);
});
