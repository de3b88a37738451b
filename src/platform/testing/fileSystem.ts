import {
  existsSync,
  mkdirSync,
  readFileSync,
  renameSync,
  rmSync,
  statSync,
  writeFileSync,
} from 'node:fs';
import { basename } from 'node:path';
import { fileURLToPath } from 'node:url';

import { mockDevice } from './mockDevice';

/** Replaces Expo's file system: the functions that the app uses, on the disk of this computer. */
class Entry {
  constructor(readonly uri: string) {}

  get path(): string {
    return fileURLToPath(this.uri);
  }

  delete(): void {
    rmSync(this.path, { recursive: true });
  }
}

export class Directory extends Entry {
  create(): void {
    mkdirSync(this.path, { recursive: true });
  }
}

export class File extends Entry {
  async write(content: Uint8Array): Promise<void> {
    writeFileSync(this.path, content);
  }

  async base64(): Promise<string> {
    return readFileSync(this.path, 'base64');
  }

  async move(destination: File): Promise<void> {
    renameSync(this.path, destination.path);
  }

  async upload(
    url: string,
    options: {
      httpMethod: string;
      headers: Record<string, string>;
      onProgress?: (progress: { bytesSent: number; totalBytes: number }) => void;
    },
  ) {
    const { httpMethod: method, headers, onProgress } = options;
    const body = readFileSync(this.path);
    onProgress?.({ bytesSent: body.length / 2, totalBytes: body.length });
    const response = await fetch(url, { method, headers, body });
    return { status: response.status, body: await response.text() };
  }

  async preview({ mimeType }: { mimeType?: string }): Promise<void> {
    if (!existsSync(this.path)) throw new Error(`There is no file ${this.uri}`);
    // Without a MIME type, fail for names with spaces, like Android: it derives the type from the
    // file extension, but not for such names.
    if (!mimeType && !/^[\w.\-()%]+\.\w+$/.test(basename(this.path)))
      throw new Error(`There is no MIME type for ${this.uri}`);
    mockDevice.viewed.push(this.uri);
  }
}

export const Paths = {
  document: new Directory(mockDevice.files),
  cache: new Directory(new URL('.', mockDevice.documents).href),
  info(uri: string) {
    const path = fileURLToPath(uri);
    const exists = existsSync(path);
    return { exists, isDirectory: exists ? statSync(path).isDirectory() : null };
  },
};
