import { ImageManipulator, SaveFormat } from 'expo-image-manipulator';
import * as ImagePicker from 'expo-image-picker';

import { askPermissions, type PermissionRationale } from './androidPermissions';

export interface Picture {
  uri: string;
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

/**
 * `Compatible` converts the HEIC pictures of iPhones to JPEG, as most computers can't open HEIC.
 */
const libraryOptions = (): ImagePicker.ImagePickerOptions => ({
  mediaTypes: ['images'],
  preferredAssetRepresentationMode:
    ImagePicker.UIImagePickerPreferredAssetRepresentationMode.Compatible,
});

/** Lets the user choose a picture from the photo library. Returns null if they cancel. */
export async function pickPicture(): Promise<Picture | null> {
  return pictureOf(await ImagePicker.launchImageLibraryAsync(libraryOptions()));
}

/** Lets the user choose several pictures. Returns an empty list if they cancel. */
export async function pickPictures(limit: number): Promise<Picture[]> {
  return picturesOf(
    await ImagePicker.launchImageLibraryAsync({
      ...libraryOptions(),
      allowsMultipleSelection: true,
      selectionLimit: limit,
    }),
  );
}

/** Requests the permission to use the camera on Android. iOS and browsers ask when it is used. */
export function askCameraPermission(rationale?: PermissionRationale): Promise<boolean> {
  return askPermissions(['CAMERA'], rationale);
}

/** Takes a photo. Returns null if the user cancels or refuses access to the camera. */
export async function takePicture(): Promise<Picture | null> {
  if (!(await ImagePicker.requestCameraPermissionsAsync()).granted) return null;
  return pictureOf(await ImagePicker.launchCameraAsync({ mediaTypes: ['images'] }));
}

/** Returns a JPEG copy of a picture. Its longer side has the given number of pixels. */
export async function shrinkPicture(picture: Picture, longestSide: number): Promise<Picture> {
  const { uri, width, height } = picture;
  const size = width > height ? { width: longestSide } : { height: longestSide };
  const image = await ImageManipulator.manipulate(uri).resize(size).renderAsync();
  const saved = await image.saveAsync({ format: SaveFormat.JPEG, compress: 0.8 });
  const fileName = `${picture.fileName.replace(/\.\w+$/, '')}.jpg`;
  return { ...saved, type: 'image/jpeg', fileName };
}
