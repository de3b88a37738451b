import { Platform } from 'react-native';
import { mockDevice } from './mockDevice';

type Entry = { name: string; parentFolder: string };

export default {
  MediaCollection: {
    async copyToMediaStore({ name, parentFolder }: Entry, collection: string) {
      // Like the real library up to Android 9, leave out the slash between the collection and the
      // folder.
      const slash = Number(Platform.Version) < 29 ? '' : '/';
      mockDevice.downloads.push(`${collection}${slash}${parentFolder}/${name}`);
    },
  },
};
