import { AppStore } from '@/core/appStore';
import { ApiEndpoints } from '@/core/http/endpoints';
import { FileTransferService } from '@/core/http/fileTransfer';
import { HttpClient } from '@/core/http/httpClient';
import { authorised } from '../../kit/authorised';
import { locale } from '../../kit/locale';
import { parsed } from '../../kit/parsed';
import type { Picture } from '../records';
import { storedAccount } from '../../session/storedAccount';

const photoPath = async () => ApiEndpoints.userPhoto((await storedAccount()).id);

const downloadPhoto = parsed(HttpClient.downloadFromS3);

export const picture = {
  /** The profile picture. A user without one is told so by a plain text. */
  async badge() {
    const { translator_data, customer_data } = await parsed(storedAccount)();
    const { isTranslator } = AppStore.getState().user;
    const photo = (isTranslator ? translator_data : customer_data)?.photo;
    if (!photo) throw 'User doesnt have a photo. Please upload a new one';
    return downloadPhoto(photo);
  },

  uploadBadge: parsed(async (file: Picture) => {
    const { key } = await FileTransferService.upload(file);
    const path = `${await photoPath()}?locale=${locale()}`;
    return authorised.post(path, { name: 'file.jpg', type: 'photo', key });
  }),

  deleteBadge: parsed(async () => (await authorised.delete(await photoPath())).data),
};
