/*
 * Tests when the interpreter's card asks for a picture, what happens to the picker's result, and
 * which phone number is shown. The picker isn't operated: the tests find its scene in `app.scenes`
 * and call the callback from its parameters.
 */
import { act, screen } from '@testing-library/react-native';
import { waitUntil } from '@/components/testing/waitUntil';
import { render } from '@/components/testing/render';
import { app } from '@/core/testing/app';
import { mockDevice } from '@/platform/testing/mockDevice';
import { setUpSession } from '@/store/testing/session';
import { ProfileBadge } from './ProfileBadge';

const session = setUpSession();
/**
 * Scenes without a label are dropped, which leaves the texts of the messages.
 */
const messages = () => app.scenes.map(({ params }) => params?.label).filter(Boolean);
const file = (name: string, type = 'image/png') => ({
  uri: mockDevice.addFile(name),
  type,
  fileName: name,
});

beforeEach(async () => {
  await act(() => session.store.dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload: 'en' }));
});

describe('ProfileBadge', () => {
  const pickers = () => app.scenes.filter(({ key }) => key === 'documentPickerModal');

  test('asks once for a missing profile picture, unless the user has left the screen', async () => {
    const { unmount } = await render(<ProfileBadge />, session.store);
    // Leaves before the delay is over. The timer of this first card must be cancelled, or two
    // pickers would be counted below.
    await unmount();
    await render(<ProfileBadge />, session.store);
    await waitUntil(() => pickers().length);
    expect(pickers()).toHaveLength(1);
    expect(pickers()[0].params).toMatchObject({
      enableResizeImage: true,
      hideDocumentPicker: true,
    });
    expect(screen.queryByText('Update profile picture')).toBeNull();
    // A picker that returns no file must not cause an upload.
    await act(() => pickers()[0].params!.callback({}));
    expect(session.requests('/photo')).toEqual([]);
    session.server.fail('/photo', 422, { message: 'Too dark' });
    await act(() => pickers()[0].params!.callback(file('me.jpg', 'image/jpeg')));
    await waitUntil(() => messages().includes('Too dark'));
  });

  test.each([
    ['070-1', '070-1', '031-1'],
    ['031-1', '', '031-1'],
    ['N/A', '', null],
  ])(
    'shows %s for the mobile number "%s" and the phone number "%s"',
    async (shown, mobile, number) => {
      // The numbers must be on the server before the user signs in.
      Object.assign(
        session.server.data.people.find(({ id }) => id === 201)!,
        { mobile, phone: number },
      );
      await session.signIn(201);
      await render(<ProfileBadge />, session.store);
      // `getByText` throws if the text is missing, so this line is the check. The space belongs to
      // the rendered text.
      screen.getByText(`${shown} `);
    },
  );
});
