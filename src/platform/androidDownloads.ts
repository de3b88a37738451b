import { Platform } from 'react-native';
import blobUtil from 'react-native-blob-util';

import { askPermissions } from './androidPermissions';
import { typeOf } from './fileTypes';

/** Puts a copy of a file into the Download folder, which Android opens to apps only in this way. */
export async function addToDownloads(
  file: { uri: string; type: string },
  folder: string,
  name: string,
): Promise<void> {
  // Up to version 9 all apps share the folder itself, and the user says which may write there.
  const isShared = Number(Platform.Version) < 29;
  if (isShared && !(await askPermissions(['WRITE_EXTERNAL_STORAGE'])))
    throw new Error('The user keeps the Download folder closed');
  const parentFolder = isShared ? `/${folder}` : folder;
  const mimeType = typeOf(name) ?? (file.type || 'application/octet-stream');
  const entry = { name, parentFolder, mimeType };
  const path = decodeURIComponent(file.uri.replace(/^file:\/\//, ''));
  await blobUtil.MediaCollection.copyToMediaStore(entry, 'Download', path);
}
