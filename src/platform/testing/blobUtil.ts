import { Platform } from 'react-native';
import { mockDevice } from './mockDevice';

type Entry = { name: string; parentFolder: string };

export default {
  MediaCollection: {
    async copyToMediaStore({ name, parentFolder }: Entry, collection: string) {
      // For old versions the library joins the two as they are.
      const slash = Number(Platform.Version) < 29 ? '' : '/';
      mockDevice.downloads.push(`${collection}${slash}${parentFolder}/${name}`);
    },
  },
};
