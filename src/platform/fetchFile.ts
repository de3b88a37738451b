import { toBase64 } from './base64';
import { startIdleTimeout } from './idleTimeout';

export interface FileRequest {
  method?: string;
  headers?: Record<string, string>;
}

/** An answer whose body is a file; it comes whatever the HTTP status. */
export interface FileResponse {
  status: number;
  headers: Record<string, string>;
  bytes: Uint8Array<ArrayBuffer>;
  /** The body as base64 text, which takes a while for a large one. */
  readonly data: string;
  text(): string;
  json(): unknown;
}

const joined = (parts: Uint8Array[]) => {
  const bytes = new Uint8Array(parts.reduce((length, part) => length + part.length, 0));
  let place = 0;
  for (const part of parts) {
    bytes.set(part, place);
    place += part.length;
  }
  return bytes;
};

async function ask(url: string, options: FileRequest) {
  const abort = new AbortController();
  const silence = startIdleTimeout(() => abort.abort());
  try {
    const response = await fetch(url, { ...options, signal: abort.signal });
    const body = response.body?.getReader();
    const parts: Uint8Array[] = [];
    for (let part = await body?.read(); part?.value; part = await body!.read()) {
      silence.hear();
      parts.push(part.value);
    }
    return { response, bytes: joined(parts) };
  } catch (cause) {
    // Without a text: what each system says here is for developers, and in none of the app's languages.
    throw new Error('', { cause });
  } finally {
    silence.stop();
  }
}

/** Fails only when no whole answer comes. */
export async function fetchFile(url: string, options: FileRequest = {}): Promise<FileResponse> {
  const { response, bytes } = await ask(url, options);
  const text = () => new TextDecoder().decode(bytes);
  const headers: Record<string, string> = {};
  response.headers.forEach((value, name) => {
    headers[name] = value;
  });
  return {
    status: response.status,
    headers,
    bytes,
    get data() {
      return toBase64(bytes);
    },
    text,
    json: () => JSON.parse(text()),
  };
}
