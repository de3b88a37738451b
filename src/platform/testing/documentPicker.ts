import { mockDevice } from './mockDevice';

export async function getDocumentAsync() {
  const { document } = mockDevice.picks;
  return { assets: document && [{ ...document, mimeType: document.type }] };
}
