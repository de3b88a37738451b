import { toBase64 } from './base64';
import { startIdleTimeout } from './idleTimeout';

export interface FileRequest {
  method?: string;
  headers?: Record<string, string>;
}

/** A response with a file, or with an error in its body: check the status. */
export interface FileResponse {
  status: number;
  headers: Record<string, string>;
  bytes: Uint8Array<ArrayBuffer>;
  /** The body in base64. Converting a large file takes a while. */
  readonly data: string;
  text(): string;
  json(): unknown;
}

const concatenate = (parts: Uint8Array[]) => {
  const bytes = new Uint8Array(parts.reduce((length, part) => length + part.length, 0));
  let offset = 0;
  for (const part of parts) {
    bytes.set(part, offset);
    offset += part.length;
  }
  return bytes;
};

async function request(url: string, options: FileRequest) {
  const controller = new AbortController();
  const idleTimeout = startIdleTimeout(() => controller.abort());
  try {
    const response = await fetch(url, { ...options, signal: controller.signal });
    const body = response.body?.getReader();
    const parts: Uint8Array[] = [];
    for (let part = await body?.read(); part?.value; part = await body!.read()) {
      idleTimeout.reset();
      parts.push(part.value);
    }
    return { response, bytes: concatenate(parts) };
  } catch (cause) {
    // Leave the message empty, because the system's error messages aren't translated. `cause` has
    // the details.
    throw new Error('', { cause });
  } finally {
    idleTimeout.stop();
  }
}

/**
 * Downloads a file. Resolves for every HTTP status, and fails only if the response is incomplete.
 */
export async function fetchFile(url: string, options: FileRequest = {}): Promise<FileResponse> {
  const { response, bytes } = await request(url, options);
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
