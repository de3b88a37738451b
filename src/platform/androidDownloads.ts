import { Platform } from 'react-native';
import blobUtil from 'react-native-blob-util';

import { askPermissions } from './androidPermissions';
import { typeOf } from './fileTypes';

/** Copies a file to the Download folder. Apps can only write there through Android's MediaStore. */
export async function addToDownloads(
  file: { uri: string; type: string },
  folder: string,
  name: string,
): Promise<void> {
  // Up to Android 9, apps need the user's permission to write to shared folders.
  const isOldAndroid = Number(Platform.Version) < 29;
  if (isOldAndroid && !(await askPermissions(['WRITE_EXTERNAL_STORAGE'])))
    throw new Error('The user has refused access to the Download folder');
  // Before Android 10, start the folder with a slash: `react-native-blob-util` appends it to the
  // path of the Download folder without a separator.
  const parentFolder = isOldAndroid ? `/${folder}` : folder;
  const mimeType = typeOf(name) ?? (file.type || 'application/octet-stream');
  const entry = { name, parentFolder, mimeType };
  const path = decodeURIComponent(file.uri.replace(/^file:\/\//, ''));
  await blobUtil.MediaCollection.copyToMediaStore(entry, 'Download', path);
}
