/*
 * Hands in papers and pictures through the upload page, the profile badge and the photo library,
 * and compares what the person is told with what the server has stored. Papers are first staged,
 * by choosing a kind and answering the picker's callback, and then sent together by Upload.
 * Trouble with the sending is set up between those two steps. When a request fails or its answer
 * is lost, the paper still has to end up stored exactly once. Messages and pickers are both read
 * from the recorded scenes.
 */
import { writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { waitUntil } from '@/components/testing/waitUntil';
import { render } from '@/components/testing/render';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import * as alerts from '@/platform/alert';
import { mockDevice } from '@/platform/testing/mockDevice';
import { setUpSession } from '@/store/testing/session';
import { ProfileFileUpload } from './Documents';
import { PhotoLibrary } from './PhotoLibrary';
import { ProfileBadge } from './ProfileBadge';

const session = setUpSession();
const press = (name: string | RegExp) =>
  fireEvent.press(screen.getAllByRole('button', { name }).at(-1)!);
const papers = () => session.server.data.documents;
const messages = () => app.scenes.map(({ params }) => params?.label).filter(Boolean);
/**
 * Passes at once while nothing loads yet, so after Upload the tests wait for a message first.
 */
const idle = () => waitFor(() => expect(screen.queryByLabelText('Loading')).toBeNull());

/**
 * Writes a real file whose content is its own name, which is how the photo test can know its
 * base64. The address has to be a file: one, or fileURLToPath throws.
 */
const file = (name: string, type = 'image/png') => {
  const uri = `${mockDevice.documents}/${name}`;
  writeFileSync(fileURLToPath(uri), name);
  return { uri, type, fileName: name };
};

beforeEach(async () => {
  mockDevice.viewed.length = 0;
  await act(() => session.store.dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload: 'en' }));
});

/** Chooses the kind of paper, and a file for it. */
const stage = async (kind: string | undefined, picked: object, source = 'gallery') => {
  await press('Upload document');
  if (kind) await fireEvent.press(screen.getByRole('radio', { name: kind }));
  await press('Done');
  const { key, params } = app.scenes.pop()!;
  expect(key).toBe('documentPickerModal');
  await act(() => params!.callback(picked, source));
};

const openPapers = async () => {
  await render(<ProfileFileUpload />, session.store);
  await idle();
};

test('a police record is photographed, handed in, opened, and taken back', async () => {
  await openPapers();
  expect(screen.queryByText('Uploaded documents')).toBeNull();
  await stage('Upload police clearance', file('photo.png'), 'camera');
  await stage(undefined, file('course.tar.gz', 'application/gzip'));
  // A picker left without a file: two papers are stored below, not three.
  await stage(undefined, {});
  await press('Upload');
  await waitUntil(() => messages().includes('Success'));
  expect(papers()).toMatchObject([
    { name: expect.stringMatching(/^camera_[a-z\d]{5}$/), user_id: 201 },
    { name: 'course.tar.gz' },
  ]);
  // Reading the list has no type in its body and drops out here. The police record goes as 2, and
  // the paper staged after it is back at 1, so the kind isn't carried over.
  expect(session.requests('/files').flatMap(({ body }: any) => body?.type ?? [])).toEqual([
    '2',
    '1',
  ]);
  screen.getByText('Uploaded documents');
  screen.getByText('course');

  await press('course.tar.gz');
  await waitUntil(() => mockDevice.viewed.length);
  expect(mockDevice.viewed).toEqual([`${mockDevice.documents}/file.gzip`]);

  // The question is silenced, and the test answers it by the last button handed to it. Before that
  // both papers must still be there.
  const ask = jest.spyOn(alerts, 'showAlert').mockImplementation(() => {});
  await press('Delete, course.tar.gz');
  expect(papers()).toHaveLength(2);
  await act(() => ask.mock.calls[0][2]!.at(-1)!.onPress!());
  await waitUntil(() => papers().length === 1);
  await idle();
  expect(screen.queryByText('course')).toBeNull();
  ask.mockRestore();
});

// The last column is the number of presses it takes. A refused paper needs a second Upload, which
// mustn't store its neighbour again; one that was stored without an answer has to be recognised
// within the first.
test.each([
  ['refused', () => session.server.fail('POST /api/v3/core/users/201/files', 500, {}, 1), 2],
  [
    'handed in, though the answer is lost',
    () => session.server.dropResponses('POST /api/v3/core/users/201/files', 1),
    1,
  ],
])('of two papers, one is %s: each is there once in the end', async (_, trouble, tries) => {
  await openPapers();
  await stage(undefined, file('one.png'));
  await stage(undefined, file('two.png'));
  trouble();
  await press('Upload');
  await waitUntil(() => messages().length);
  await idle();
  if (tries === 2) {
    expect(messages()).toEqual([expect.stringMatching(/went wrong/)]);
    await press('Upload');
    await waitUntil(() => messages().includes('Success'));
  } else expect(messages()).toEqual(['Success']);
  expect(
    papers()
      .map(({ name }) => name)
      .sort(),
  ).toEqual(['one.png', 'two.png']);
  expect(screen.queryByRole('button', { name: 'Upload' })).toBeNull();
});

test.each([422, 500])(
  'a paper that failed with %s doesn’t pass for its namesakes',
  async (status) => {
    await openPapers();
    await stage(undefined, file('scan.png'));
    await stage(undefined, file('scan.png'));
    // From a computer, since the list was read.
    papers().push({ id: 77, user_id: 201, name: 'scan.png', display_name: 'scan.png' } as never);
    // One of the two fails, and a paper of that name is already on the server. Going by the name
    // alone would take the failed one for stored and end with 2 papers instead of 3.
    session.server.fail('POST /api/v3/core/users/201/files', status, { message: 'Not now' }, 1);
    await press('Upload');
    await waitUntil(() => messages().includes('Not now'));
    await idle();
    await press('Upload');
    await waitUntil(() => messages().includes('Success'));
    expect(papers()).toHaveLength(3);
  },
);

test('papers whose fate nobody could tell are looked for before the next try', async () => {
  await openPapers();
  await stage(undefined, file('one.png'));
  session.server.dropResponses('POST /api/v3/core/users/201/files', 1);
  // The paper was stored but its answer dropped, and the list that could tell fails twice too. The
  // next Upload must find it there first, or there would be 2.
  session.server.fail('GET /api/v3/core/users/201/files', 0, {}, 2);
  await press('Upload');
  await waitUntil(() => messages().length);
  await idle();
  expect(messages()).not.toContain('Success');
  await press('Upload');
  await waitUntil(() => messages().includes('Success'));
  expect(papers()).toHaveLength(1);
});

test('a list that does not come is no empty one', async () => {
  // The status is 200, so the body has to be looked at: a page of HTML counts as a failure, not as
  // a list without papers.
  session.server.fail('/files', 200, '<html>Sign in to the hotel</html>', 1);
  await openPapers();
  screen.getByText(get('NETWORK_ERROR'));
  await press('Refresh');
  await idle();
  expect(screen.queryByRole('alert')).toBeNull();
});

describe('the badge', () => {
  const choosers = () => app.scenes.filter(({ key }) => key === 'documentPickerModal');

  test('asks once for a picture where there is none, and not when it was left by then', async () => {
    const { unmount } = await render(<ProfileBadge />, session.store);
    // Left before the question comes, so the first badge mustn't ask: one chooser in total.
    await unmount();
    await render(<ProfileBadge />, session.store);
    await waitUntil(() => choosers().length);
    expect(choosers()).toHaveLength(1);
    expect(choosers()[0].params).toMatchObject({
      enableResizeImage: true,
      hideDocumentPicker: true,
    });
    expect(screen.queryByText('Update profile picture')).toBeNull();
    await act(() => choosers()[0].params!.callback({}));
    expect(session.requests('/photo')).toEqual([]);
    session.server.fail('/photo', 422, { message: 'Too dark' });
    await act(() => choosers()[0].params!.callback(file('me.jpg', 'image/jpeg')));
    await waitUntil(() => messages().includes('Too dark'));
  });

  // An empty mobile gives way to the phone number, and with neither there is N/A.
  test.each([
    ['070-1', '031-1', '070-1'],
    ['', '031-1', '031-1'],
    ['', null, 'N/A'],
  ])('with the mobile "%s" and the phone "%s" names %s', async (mobile, number, shown) => {
    Object.assign(
      session.server.data.people.find(({ id }) => id === 201)!,
      { mobile, phone: number },
    );
    await session.signIn(201);
    await render(<ProfileBadge />, session.store);
    screen.getByText(`${shown} `);
  });
});

test('one of the photos is looked at, and taken', async () => {
  const picture = { ...file('photo.png'), width: 10, height: 10 };
  mockDevice.picks.picture = picture;
  const capturedImageHandler = jest.fn();
  // Gives the page a scene to leave, as an empty list is the sign that Done has closed it.
  app.scenes.push({ key: 'photoLibrary' });
  await render(<PhotoLibrary pageParam={{ capturedImageHandler }} />, session.store);
  await waitUntil(() => screen.queryByRole('button', { name: 'Gallery 1' }));
  await press('Gallery 1');
  await press('Close');
  await press('Gallery 1');
  await press('Done');
  await waitUntil(() => !app.scenes.length);
  expect(capturedImageHandler.mock.calls).toEqual([
    [{ uri: picture.uri, base64: btoa('photo.png') }],
  ]);
});

test('papers that are refused because the session is over lead to the login', async () => {
  await openPapers();
  await stage(undefined, file('course.png'));
  // Ends the session on the server alone, so the phone learns of it by the refusal.
  session.server.data.tokens.clear();
  await press('Upload');
  await waitUntil(() => app.scenes.at(-1)?.key === 'login');
});
