/*
 * Tests that an uploaded profile picture appears at once, that a picture changed elsewhere is
 * picked up, and that a missing picture is an error. The pictures are small text files, so
 * decoding the base64 in `translatorBadge` shows which one is in the state.
 */
import { ApiEndpoints } from '@/core/http/endpoints';
import { FileTransferService } from '@/core/http/fileTransfer';
import { authorised } from '../kit';
import { pickedFile } from '../testing/pickedFile';
import { until } from '../testing/session';
import { user as userModule } from '.';
import { UserService } from './service';
import { message, run, session, user } from './testing/userSession';

const { actions } = userModule;

test('shows an uploaded picture before the server returns it', async () => {
  // The upload has to send this language as the locale "se".
  session.store.dispatch(actions.setPreferredLanguage('sv'));
  // With the profile and the file storage failing, the picture can only come from the local file.
  session.server.fail(/^GET .*(users\/profile|storage\/get)/, 500);
  await run(actions.uploadBadge(pickedFile('me.jpg', 'image/jpeg')));
  expect(session.requests().find(({ path }) => path.endsWith('/photo'))).toMatchObject({
    query: { locale: 'se' },
    body: { name: 'file.jpg', type: 'photo', key: session.server.data.files.at(-1)!.uuid },
  });
  await until(() => user().translatorBadge);
  expect(atob(user().translatorBadge!)).toBe('me.jpg');

  session.server.fail('/photo', 422, { message: 'Too dark' });
  await run(actions.uploadBadge(pickedFile('me.jpg', 'image/jpeg')));
  expect(message()).toBe('warning: Too dark');
});

test('shows the picture that the user has uploaded on another device', async () => {
  await run(actions.uploadBadge(pickedFile('me.jpg', 'image/jpeg')));
  // Waits for the first picture to finish loading, so that it can't arrive after the new one.
  await until(() => user().translatorBadge && !user().loadingProfPic);
  // Uploads without an action, so the state only learns of the new picture from the reload.
  const { key } = await FileTransferService.upload(pickedFile('new.jpg', 'image/jpeg'));
  await authorised.post(ApiEndpoints.userPhoto(201), { name: 'file.jpg', type: 'photo', key });
  session.store.dispatch(actions.getUserDetails());
  await until(() => atob(user().translatorBadge!) === 'new.jpg');
});

test("throws an error if the user's picture is loaded, but there is none", async () => {
  // The rejection is a plain string, not an `Error`, so it is compared with `toBe`.
  await expect(UserService.badge()).rejects.toBe(
    'User doesnt have a photo. Please upload a new one',
  );
});
