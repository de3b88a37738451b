import { getDocumentAsync } from 'expo-document-picker';

export interface PickedDocument {
  uri: string;
  type: string;
  name: string;
  size?: number;
}

/** Lets the user choose a file of any type. Returns null if they cancel. */
export async function pickDocument(): Promise<PickedDocument | null> {
  const { assets } = await getDocumentAsync({ base64: false });
  if (!assets?.[0]) return null;
  const { uri, name, size, mimeType } = assets[0];
  return { uri, name, size, type: mimeType ?? 'application/octet-stream' };
}
