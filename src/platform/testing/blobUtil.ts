import { Platform } from 'react-native';
import { mockDevice } from './mockDevice';

type Entry = { name: string; parentFolder: string };

export default {
  MediaCollection: {
    async copyToMediaStore({ name, parentFolder }: Entry, collection: string) {
      // Up to Android 9, the library joins the names of the two folders without a slash.
      const slash = Number(Platform.Version) < 29 ? '' : '/';
      mockDevice.downloads.push(`${collection}${slash}${parentFolder}/${name}`);
    },
  },
};
