import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { askCameraPermission, pickPicture, shrinkPicture, takePicture } from '@/platform/camera';
import type { Picture } from '@/platform/camera';
import { pickDocument } from '@/platform/documents';
import { Config } from './config';

export type MediaSource = 'document' | 'gallery' | 'camera';

/** A file from the device. Without `uri` nothing was picked. */
export type MediaRecord = {
  uri?: string;
  /** The MIME type. */
  type?: string;
  /** Pictures that were not reduced have a `fileName` in its place. */
  name?: string;
  fileName?: string;
  size?: number;
  width?: number;
  height?: number;
};

export type OnPicked = (file: MediaRecord, source: MediaSource) => void;

const reduced = async (picture: Picture): Promise<MediaRecord> => {
  const { imageSize } = MediaPicker;
  const isLarge = picture.width > imageSize || picture.height > imageSize;
  if (!MediaPicker.enableResizeImage || !isLarge) return picture;
  try {
    const { fileName: name, ...smaller } = await shrinkPicture(picture, imageSize);
    return { ...smaller, name };
  } catch {
    return picture;
  }
};

/** A pick that fails is one that gave nothing. */
const pictureFrom = async (pick: () => Promise<Picture | null>): Promise<MediaRecord> => {
  const picture = await pick().catch(() => null);
  return picture ? reduced(picture) : {};
};

const cameraRationale = () => ({
  title: 'App Camera Permission',
  message: `${Config.APP_NAME} App needs access to your camera `,
  buttonNeutral: 'Ask Me Later',
  buttonNegative: 'Cancel',
  buttonPositive: 'OK',
});

/** The one way to a file of the device. */
export const MediaPicker = {
  /** Whether pictures are reduced; whoever opens the choice of sources says so for all later picks. */
  enableResizeImage: false,
  /** The longest side of a reduced picture, in pixels. */
  imageSize: 1000,

  async onOpenDocument(onPicked: OnPicked) {
    const document = await pickDocument().catch(() => null);
    if (document) onPicked(document, 'document');
  },

  async onOpenGallery(onPicked: OnPicked) {
    onPicked(await pictureFrom(pickPicture), 'gallery');
  },

  handleAndroidPermissions: () => askCameraPermission(cameraRationale()).catch(() => false),

  async onOpenCamera(onPicked: OnPicked) {
    if (await MediaPicker.handleAndroidPermissions())
      onPicked(await pictureFrom(takePicture), 'camera');
  },

  /** Asks in the system's own dialog where a file is to come from. */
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
