import { act, fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import type { SlideSeries } from '@/store/user/records';
import { setUpSession, until } from '@/store/testing/session';
import { Slider } from './Slider';

const session = setUpSession();

const press = (name: string | RegExp) => fireEvent.press(screen.getByRole('button', { name }));

const series = (id: number, status: number | boolean, ...urls: (string | null)[]): SlideSeries => ({
  id,
  pivot: { status },
  slider_slide: urls.map((url, index) => ({
    title: `Slide ${id}.${index}`,
    content: '<p>Read <script>run()</script>this</p>',
    url,
  })),
});
const open = async (...slider: SlideSeries[]) => {
  const userDetails = await session.signIn(102);
  session.store.dispatch({
    type: 'USER_SET_USER_DETAILS',
    userDetails: { ...userDetails, slider },
  });
  app.scenes.push({ key: 'tenants' }, { key: 'subSlider' });
  await render(<Slider />, session.store);
};

test("shows the first series of slides that the user hasn't hidden", async () => {
  await open(
    series(1, 1, null),
    series(3, 0, null, 'https://news.example/2'),
    series(4, false, null),
  );
  screen.getByText('Slide 3.0');
  expect([screen.queryByText('Slide 1.0'), screen.queryByText('Slide 4.0')]).toEqual([null, null]);
  expect(screen.queryByText(/run/)).toBeNull();
  const learnMore = () => screen.queryByRole('button', { name: get('LEARN_MORE') });
  expect(learnMore()).toBeNull();
  await press(get('NEXT'));
  await press(get('LEARN_MORE'));
  expect(app.scenes.pop()).toEqual({ key: 'browser', params: { url: 'https://news.example/2' } });

  // If the user hides the slides on another device, the open ones stay until they are closed.
  const { userDetails } = session.store.getState().user;
  await act(() =>
    session.store.dispatch({
      type: 'USER_SET_USER_DETAILS',
      userDetails: { ...userDetails!, slider: [] },
    }),
  );

  await press(get('CLOSE'));
  expect(app.scenes).toEqual([{ key: 'tenants' }]);
  expect(learnMore()).toBeNull();
});

test('closes the welcome slides only after the server has saved "Do not show again"', async () => {
  await open(series(3, 0, null));
  expect(screen.queryByRole('button', { name: get('NEXT') })).toBeNull();
  session.server.fail('slider-seen', 500, {}, 1);
  await act(async () => {
    await press(get('DO_NOT_SHOW_AGAIN'));
    await until(() => app.scenes.at(-1)?.key === 'notificationModal');
  });
  app.scenes.pop();
  await act(async () => {
    await press(get('DO_NOT_SHOW_AGAIN'));
    await until(() => app.scenes.at(-1)?.key === 'tenants');
  });
  const [sent] = session.requestLines('slider-seen').slice(-1);
  expect(sent).toBe('PUT /core/slider-seen/3');
  expect(session.server.requests('slider-seen').at(-1)!.body).toEqual({ user_id: 102 });
});
