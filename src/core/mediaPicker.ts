import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { askCameraPermission, pickPicture, shrinkPicture, takePicture } from '@/platform/camera';
import type { Picture } from '@/platform/camera';
import { pickDocument } from '@/platform/documents';
import { Config } from './config';

export type MediaSource = 'document' | 'gallery' | 'camera';

/** A file from the device. If `uri` is missing, the user has selected no file. */
export type MediaRecord = {
  uri?: string;
  type?: string;
  /** The file name of a resized picture. Other files have `fileName` instead. */
  name?: string;
  fileName?: string;
  size?: number;
  width?: number;
  height?: number;
};

export type OnPicked = (file: MediaRecord, source: MediaSource) => void;

const resizeIfLarge = async (picture: Picture): Promise<MediaRecord> => {
  const { imageSize } = MediaPicker;
  const isLarge = picture.width > imageSize || picture.height > imageSize;
  if (!MediaPicker.enableResizeImage || !isLarge) return picture;
  try {
    const { fileName: name, ...resized } = await shrinkPicture(picture, imageSize);
    return { ...resized, name };
  } catch {
    return picture;
  }
};

/**
 * Lets the user pick a picture, and resizes it if it is large. A failure counts as a cancelled
 * selection.
 */
const getPicture = async (pick: () => Promise<Picture | null>): Promise<MediaRecord> => {
  const picture = await pick().catch(() => null);
  return picture ? resizeIfLarge(picture) : {};
};

const cameraRationale = () => ({
  title: 'App Camera Permission',
  message: `${Config.APP_NAME} App needs access to your camera `,
  buttonNeutral: 'Ask Me Later',
  buttonNegative: 'Cancel',
  buttonPositive: 'OK',
});

export const MediaPicker = {
  /** Whether to resize large pictures. Applies to all later selections until it is changed. */
  enableResizeImage: false,
  /** The longest side of a resized picture, in pixels. */
  imageSize: 1000,

  async onOpenDocument(onPicked: OnPicked) {
    const document = await pickDocument().catch(() => null);
    if (document) onPicked(document, 'document');
  },

  async onOpenGallery(onPicked: OnPicked) {
    onPicked(await getPicture(pickPicture), 'gallery');
  },

  handleAndroidPermissions: () => askCameraPermission(cameraRationale()).catch(() => false),

  async onOpenCamera(onPicked: OnPicked) {
    if (await MediaPicker.handleAndroidPermissions())
      onPicked(await getPicture(takePicture), 'camera');
  },

  showDocumentPicker(
    onPicked: OnPicked,
    sources: MediaSource[] = ['document', 'gallery', 'camera'],
  ) {
    const { onOpenDocument: document, onOpenGallery: gallery, onOpenCamera: camera } = MediaPicker;
    const pick = { document, gallery, camera };
    showAlert(get('APP_NAME'), get('CHOOSE_WHERE_TO_GET_PHOTO'), [
      ...sources.map((source) => ({
        text: get(source.toUpperCase()),
        onPress: () => void pick[source](onPicked),
      })),
      { text: get('CANCEL'), style: 'cancel' as const },
    ]);
  },
};
