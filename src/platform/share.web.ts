import { openFile } from './files';

/** In a browser the user takes a file along by opening or saving it. */
export async function shareFile(path: string, mimeType?: string): Promise<void> {
  await openFile(path, mimeType);
}
