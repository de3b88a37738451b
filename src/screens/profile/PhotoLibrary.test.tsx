/*
 * Walks once through choosing a photo: the mock device supplies one picture, and the test opens
 * its preview, goes back, opens it again and confirms it. The scene is pushed by hand first, so
 * its disappearance from `app.scenes` shows that confirming has closed it.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { waitUntil } from '@/components/testing/waitUntil';
import { render } from '@/components/testing/render';
import { app } from '@/core/testing/app';
import { mockDevice } from '@/platform/testing/mockDevice';
import { setUpSession } from '@/store/testing/session';
import { PhotoLibrary } from './PhotoLibrary';

const session = setUpSession();
/**
 * When several buttons match, the last one in the tree is pressed. `getAllByRole` throws if there
 * are none.
 */
const press = (name: string | RegExp) =>
  fireEvent.press(screen.getAllByRole('button', { name }).at(-1)!);
const file = (name: string, type = 'image/png') => ({
  uri: mockDevice.addFile(name),
  type,
  fileName: name,
});

beforeEach(async () => {
  await act(() => session.store.dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload: 'en' }));
});

test('previews a photo, and returns it when it is confirmed', async () => {
  const picture = { ...file('photo.png'), width: 10, height: 10 };
  mockDevice.picks.picture = picture;
  const capturedImageHandler = jest.fn();
  app.scenes.push({ key: 'photoLibrary' });
  await render(<PhotoLibrary pageParam={{ capturedImageHandler }} />, session.store);
  await waitUntil(() => screen.queryByRole('button', { name: 'Gallery 1' }));
  await press('Gallery 1');
  // With a preview open, Close only returns to the grid, so the same photo can be pressed again.
  await press('Close');
  await press('Gallery 1');
  await press('Done');
  await waitUntil(() => !app.scenes.length);
  // Comparing the whole list of calls also proves that the handler ran just once.
  expect(capturedImageHandler.mock.calls).toEqual([
    [{ uri: picture.uri, base64: btoa('photo.png') }],
  ]);
});
