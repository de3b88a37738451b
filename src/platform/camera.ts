import { ImageManipulator, SaveFormat } from 'expo-image-manipulator';
import * as ImagePicker from 'expo-image-picker';

import { askPermissions, type PermissionRationale } from './androidPermissions';

export interface Picture {
  uri: string;
  /** The MIME type. */
  type: string;
  fileName: string;
  width: number;
  height: number;
}

const picturesOf = ({ assets }: ImagePicker.ImagePickerResult): Picture[] =>
  (assets ?? []).map(({ uri, width, height, mimeType, fileName }) => {
    const name = fileName ?? uri.slice(uri.lastIndexOf('/') + 1);
    return { uri, width, height, type: mimeType ?? 'image/jpeg', fileName: name };
  });

const pictureOf = (result: ImagePicker.ImagePickerResult): Picture | null =>
  picturesOf(result)[0] ?? null;

/** An iPhone's own kind of picture can't be opened on most computers: it gives them as JPEG. */
const fromLibrary = (): ImagePicker.ImagePickerOptions => ({
  mediaTypes: ['images'],
  preferredAssetRepresentationMode:
    ImagePicker.UIImagePickerPreferredAssetRepresentationMode.Compatible,
});

/** Lets the user choose a picture from the photo library; null when none was chosen. */
export async function pickPicture(): Promise<Picture | null> {
  return pictureOf(await ImagePicker.launchImageLibraryAsync(fromLibrary()));
}

/** Lets the user choose some pictures at once; none when they go back. */
export async function pickPictures(most: number): Promise<Picture[]> {
  return picturesOf(
    await ImagePicker.launchImageLibraryAsync({
      ...fromLibrary(),
      allowsMultipleSelection: true,
      selectionLimit: most,
    }),
  );
}

/** Asks for the camera where the system leaves that to the app. */
export function askCameraPermission(rationale?: PermissionRationale): Promise<boolean> {
  return askPermissions(['CAMERA'], rationale);
}

/** Takes a photo; null when the user went back or doesn't let the app use the camera. */
export async function takePicture(): Promise<Picture | null> {
  if (!(await ImagePicker.requestCameraPermissionsAsync()).granted) return null;
  return pictureOf(await ImagePicker.launchCameraAsync({ mediaTypes: ['images'] }));
}

/** A JPEG copy of a picture, its longer side cut down to a number of pixels. */
export async function shrinkPicture(picture: Picture, longestSide: number): Promise<Picture> {
  const { uri, width, height } = picture;
  const size = width > height ? { width: longestSide } : { height: longestSide };
  const image = await ImageManipulator.manipulate(uri).resize(size).renderAsync();
  const saved = await image.saveAsync({ format: SaveFormat.JPEG, compress: 0.8 });
  const fileName = `${picture.fileName.replace(/\.\w+$/, '')}.jpg`;
  return { ...saved, type: 'image/jpeg', fileName };
}
