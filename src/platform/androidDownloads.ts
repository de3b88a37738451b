import blobUtil from 'react-native-blob-util';

/** Puts a copy of a file into the Download folder, which Android opens to apps only in this way. */
export async function addToDownloads(
  file: { uri: string; type: string },
  folder: string,
  name: string,
): Promise<void> {
  const entry = { name, parentFolder: folder, mimeType: file.type || 'application/octet-stream' };
  const path = decodeURIComponent(file.uri.replace(/^file:\/\//, ''));
  await blobUtil.MediaCollection.copyToMediaStore(entry, 'Download', path);
}
