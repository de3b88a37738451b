import { mockDevice } from './mockDevice';

export const SaveFormat = { JPEG: 'jpeg' };

interface Size {
  width?: number;
  height?: number;
}

/** Works out the new size of the picked picture; its content stays. */
function resized({ width, height }: Size) {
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
      renderAsync: async () => ({ saveAsync: async () => resized(size) }),
    }),
  }),
};
