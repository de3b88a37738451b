import { phone } from './phone';

export async function getDocumentAsync() {
  const { document } = phone.picks;
  return { assets: document && [{ ...document, mimeType: document.type }] };
}
