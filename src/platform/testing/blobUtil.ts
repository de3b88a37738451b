import { phone } from './phone';

export default {
  MediaCollection: {
    async copyToMediaStore({ name, parentFolder }: { name: string; parentFolder: string }) {
      phone.downloads.push(`${parentFolder}/${name}`);
    },
  },
};
