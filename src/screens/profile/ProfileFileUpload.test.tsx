import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { waitUntil } from '@/components/testing/waitUntil';
import { render } from '@/components/testing/render';
import { app } from '@/core/testing/app';
import { EventBus } from '@/core/eventBus';
import { get } from '@/i18n';
import * as alerts from '@/platform/alert';
import { mockDevice } from '@/platform/testing/mockDevice';
import { setUpSession } from '@/store/testing/session';
import { documentRequests } from '@/store/user/documents';
import { ProfileFileUpload } from './ProfileFileUpload';

const session = setUpSession();
const press = (name: string | RegExp) =>
  fireEvent.press(screen.getAllByRole('button', { name }).at(-1)!);
const documents = () => session.server.data.documents;
const messages = () => app.scenes.map(({ params }) => params?.label).filter(Boolean);
const waitUntilIdle = () => waitFor(() => expect(screen.queryByLabelText('Loading')).toBeNull());

const file = (name: string, type = 'image/png') => ({
  uri: mockDevice.addFile(name),
  type,
  fileName: name,
});

beforeEach(async () => {
  mockDevice.viewed.length = 0;
  await act(() => session.store.dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload: 'en' }));
});

const stage = async (kind: string | undefined, picked: object, source = 'gallery') => {
  await press('Upload document');
  if (kind) await fireEvent.press(screen.getByRole('radio', { name: kind }));
  await press('Done');
  const { key, params } = app.scenes.pop()!;
  expect(key).toBe('documentPickerModal');
  await act(() => params!.callback(picked, source));
};

const openDocuments = async () => {
  await render(<ProfileFileUpload />, session.store);
  await waitUntilIdle();
};

test('uploads, opens and deletes documents in the profile', async () => {
  await openDocuments();
  expect(screen.queryByText('Uploaded documents')).toBeNull();
  await stage('Upload police clearance', file('photo.png'), 'camera');
  await stage(undefined, file('course.tar.gz', 'application/gzip'));
  await stage(undefined, {});
  await press('Upload');
  await waitUntil(() => messages().includes('Success'));
  expect(documents()).toMatchObject([
    { name: expect.stringMatching(/^camera_[a-z\d]{5}$/), user_id: 201 },
    { name: 'course.tar.gz' },
  ]);
  expect(session.requests('/files').flatMap(({ body }: any) => body?.type ?? [])).toEqual([
    '2',
    '1',
  ]);
  screen.getByText('Uploaded documents');
  screen.getByText('course');

  await press('course.tar.gz');
  await waitUntil(() => mockDevice.viewed.length);
  expect(mockDevice.viewed).toEqual([`${mockDevice.documents}/file.gzip`]);

  const ask = jest.spyOn(alerts, 'showAlert').mockImplementation(() => {});
  await press('Delete, course.tar.gz');
  expect(documents()).toHaveLength(2);
  await act(() => ask.mock.calls[0][2]!.at(-1)!.onPress!());
  await waitUntil(() => documents().length === 1);
  await waitUntilIdle();
  expect(screen.queryByText('course')).toBeNull();
  ask.mockRestore();
});

test.each([
  [
    'rejected at first',
    () => session.server.fail('POST /api/v3/core/users/201/files', 500, {}, 1),
    2,
  ],
  [
    'saved without a response',
    () => session.server.dropResponses('POST /api/v3/core/users/201/files', 1),
    1,
  ],
])(
  'saves each of two uploaded documents only once, even if one is %s',
  async (_, breakServer, attempts) => {
    await openDocuments();
    await stage(undefined, file('one.png'));
    await stage(undefined, file('two.png'));
    breakServer();
    await press('Upload');
    await waitUntil(() => messages().length);
    await waitUntilIdle();
    if (attempts === 2) {
      expect(messages()).toEqual([expect.stringMatching(/went wrong/)]);
      await press('Upload');
      await waitUntil(() => messages().includes('Success'));
    } else expect(messages()).toEqual(['Success']);
    expect(
      documents()
        .map(({ name }) => name)
        .sort(),
    ).toEqual(['one.png', 'two.png']);
    expect(screen.queryByRole('button', { name: 'Upload' })).toBeNull();
  },
);

test.each([422, 500])(
  'uploads a document again after status %s, even if others have the same name',
  async (status) => {
    await openDocuments();
    await stage(undefined, file('scan.png'));
    await stage(undefined, file('scan.png'));
    // Meanwhile, a document with the same name is uploaded from another device.
    documents().push({ id: 77, user_id: 201, name: 'scan.png', display_name: 'scan.png' } as never);
    session.server.fail('POST /api/v3/core/users/201/files', status, { message: 'Not now' }, 1);
    await press('Upload');
    await waitUntil(() => messages().includes('Not now'));
    await waitUntilIdle();
    await press('Upload');
    await waitUntil(() => messages().includes('Success'));
    expect(documents()).toHaveLength(3);
  },
);

test.each([
  ['and the user tries again', () => {}],
  [
    'and the user leaves the screen before trying again',
    () => screen.rerender(<ProfileFileUpload key="again" />),
  ],
])("doesn't upload a document again if its response was lost %s", async (_what, leave) => {
  await openDocuments();
  await stage(undefined, file('one.png'));
  session.server.dropResponses('POST /api/v3/core/users/201/files', 1);
  session.server.fail('GET /api/v3/core/users/201/files', 0, {}, 2);
  await press('Upload');
  await waitUntil(() => messages().length);
  await waitUntilIdle();
  expect(messages()).not.toContain('Success');
  await leave();
  await waitUntilIdle();
  await press('Upload');
  await waitUntil(() => messages().includes('Success'));
  expect(documents()).toHaveLength(1);
});

test('uploads a document with a lost response only once, even if the next upload fails', async () => {
  const upload = 'POST /api/v3/core/users/201/files';
  await openDocuments();
  await stage(undefined, file('one.png'));
  session.server.dropResponses(upload, 1);
  session.server.fail('GET /api/v3/core/users/201/files', 0, {}, 2);
  await press('Upload');
  await waitUntil(() => messages().length);
  await waitUntilIdle();

  await stage(undefined, file('two.png'));
  session.server.fail(upload, 500, { message: 'Not now' }, 1);
  await press('Upload');
  await waitUntil(() => messages().includes('Not now'));
  await waitUntilIdle();
  await press('Upload');
  await waitUntil(() => messages().includes('Success'));
  expect(documents().map(({ name }) => name)).toEqual(['one.png', 'two.png']);
});

test('keeps a document that is added while others are being uploaded', async () => {
  await openDocuments();
  await stage(undefined, file('one.png'));
  await press('Upload document');
  await press('Done');
  // On phones, a large file takes a while to arrive from the picker.
  const { callback } = app.scenes.pop()!.params!;
  const release = session.server.hold('PUT /storage');
  await press('Upload');
  await waitUntil(() => session.requestLines('PUT /storage').length);
  await act(() => callback(file('two.png'), 'gallery'));
  release();
  await waitUntil(() => messages().includes('Success'));
  await waitUntilIdle();
  expect(documents().map(({ name }) => name)).toEqual(['one.png']);
  screen.getByText('two.png');
});

test('uploads a document only once when the user opens the screen again during the upload', async () => {
  await openDocuments();
  await stage(undefined, file('one.png'));
  const release = session.server.hold('PUT /storage');
  await press('Upload');
  await waitUntil(() => session.requestLines('PUT /storage').length);
  await screen.rerender(<ProfileFileUpload key="again" />);
  await press('Upload');
  release();
  await waitUntil(() => messages().includes('Success'));
  await waitUntilIdle();
  expect(documents()).toHaveLength(1);
  await waitUntil(() => screen.queryByRole('button', { name: 'one.png' }));
});

test('deletes a document while the list reloads because the user has returned to the app', async () => {
  documents().push({ id: 77, user_id: 201, name: 'scan.png', display_name: 'scan.png' });
  await openDocuments();
  const ask = jest.spyOn(alerts, 'showAlert').mockImplementation(() => {});
  await press('Delete, scan.png');
  const olderList = await documentRequests.getTranslatorDocuments();
  const { promise, resolve } = Promise.withResolvers<typeof olderList>();
  jest.spyOn(documentRequests, 'getTranslatorDocuments').mockReturnValueOnce(promise);
  await act(async () => EventBus.emit('reloadScreen'));
  await act(() => ask.mock.calls[0][2]!.at(-1)!.onPress!());
  await waitUntil(() => documents().length === 0);
  await waitUntilIdle();
  await act(async () => resolve(olderList));
  expect(screen.queryByText('scan')).toBeNull();
});

test("shows an error instead of an empty list if the documents can't be loaded", async () => {
  session.server.respond('/files', '<html>Sign in to the hotel</html>', 1);
  await openDocuments();
  screen.getByText(get('NETWORK_ERROR'));
  await press('Refresh');
  await waitUntilIdle();
  expect(screen.queryByRole('alert')).toBeNull();
});

test('opens the login if the session has expired during an upload', async () => {
  await openDocuments();
  await stage(undefined, file('course.png'));
  session.server.data.tokens.clear();
  await press('Upload');
  await waitUntil(() => app.scenes.at(-1)?.key === 'login');
});
