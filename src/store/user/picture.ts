import { Config } from '@/core/config';
import { ApiEndpoints } from '@/core/http/endpoints';
import { FileTransferService } from '@/core/http/fileTransfer';
import { HttpClient } from '@/core/http/httpClient';
import type { UserRecord } from '@/core/storage';
import { readBase64 } from '@/platform/files';
import {
  alertErrors,
  authorised,
  createStaleGuard,
  fetchForAccount,
  fetchWithSpinner,
  ignoreErrors,
  locale,
  parsed,
  put,
  retryWrite,
  settled,
  withSpinner,
} from '../kit';
import { storedAccount } from '../session/profiles';
import type { Picture } from './records';

const photoPath = async () => ApiEndpoints.userPhoto((await storedAccount()).id);

const downloadPhoto = parsed(HttpClient.downloadFromS3);

/** The path of the profile picture in the file storage. */
export const photoOf = ({ type, translator_data, customer_data }: Partial<UserRecord>) => {
  const isTranslator = Number(type) === Number(Config.TRANSLATOR_ROLE_ID);
  return (isTranslator ? translator_data : customer_data)?.photo;
};

export const pictureRequests = {
  /** Loads the profile picture. Rejects with a text if the user has no picture. */
  async badge() {
    // Read the account from the device: during the sign-in, the store has no user role yet.
    const photo = photoOf(await parsed(storedAccount)());
    if (!photo) throw 'User doesnt have a photo. Please upload a new one';
    return downloadPhoto(photo);
  },

  uploadBadge: parsed(async (file: Picture) => {
    const { key } = await FileTransferService.upload(file);
    const path = `${await photoPath()}?locale=${locale()}`;
    return retryWrite(() => authorised.post(path, { name: 'file.jpg', type: 'photo', key }));
  }),

  deleteBadge: parsed(async () => authorised.delete(await photoPath())),
};

const pictureGuard = createStaleGuard();

declare module '@/core/appStore' {
  interface ActionFields {
    USER_UPLOAD_BADGE: { payload: Picture };
    USER_SET_TRANSLATOR_BADGE: { payload: { data: string | null } };
    USER_SET_LOADING_PROFILE: { payload: boolean };
  }
}

export const pictureSagas = [
  ...ignoreErrors({
    *USER_GET_USER_BADGE() {
      const isLatest = pictureGuard.start();
      const payload = yield* fetchWithSpinner('USER_SET_LOADING_PROFILE', pictureRequests.badge);
      if (isLatest()) yield put({ type: 'USER_SET_TRANSLATOR_BADGE', payload });
    },
  }),

  ...alertErrors({
    *USER_UPLOAD_BADGE({ payload: file }) {
      yield* withSpinner('USER_SET_LOADING', fetchForAccount(pictureRequests.uploadBadge, file));
      // The server takes a moment to return the new picture: show the local file.
      pictureGuard.invalidate();
      const read = yield* fetchForAccount(settled(readBase64), file.uri);
      if (read.ok) yield put({ type: 'USER_SET_TRANSLATOR_BADGE', payload: { data: read.data } });
      yield put({ type: 'USER_GET_USER_DETAILS' });
    },
  }),
];
