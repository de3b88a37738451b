import { toBase64 } from './base64';

export interface FileRequest {
  method?: string;
  headers?: Record<string, string>;
}

/** An answer whose body is a file; it comes whatever the HTTP status. */
export interface FileResponse {
  status: number;
  headers: Record<string, string>;
  /** The body as base64 text. */
  data: string;
  text(): string;
  json(): unknown;
}

export async function fetchFile(url: string, options: FileRequest = {}): Promise<FileResponse> {
  const response = await fetch(url, options);
  const bytes = new Uint8Array(await response.arrayBuffer());
  const text = () => new TextDecoder().decode(bytes);
  const headers: Record<string, string> = {};
  response.headers.forEach((value, name) => {
    headers[name] = value;
  });
  return {
    status: response.status,
    headers,
    data: toBase64(bytes),
    text,
    json: () => JSON.parse(text()),
  };
}
