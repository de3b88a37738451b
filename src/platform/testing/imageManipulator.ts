import { mockDevice } from './mockDevice';

export const SaveFormat = { JPEG: 'jpeg' };

interface Size {
  width?: number;
  height?: number;
}

/** Only calculates the new size of the chosen picture, and doesn't change the file. */
function resize({ width, height }: Size) {
  const { picture } = mockDevice.picks;
  if (!picture) throw new Error('There is no picture to resize');
  const scale = width ? width / picture.width : height! / picture.height;
  return {
    uri: picture.uri,
    width: Math.round(picture.width * scale),
    height: Math.round(picture.height * scale),
  };
}

export const ImageManipulator = {
  manipulate: () => ({
    resize: (size: Size) => ({
      renderAsync: async () => ({ saveAsync: async () => resize(size) }),
    }),
  }),
};
