import { randomUUID } from 'node:crypto';
import type { Api } from '../api.ts';
import type { Data, StoredFile } from '../data.ts';
import { HttpError } from '../errors.ts';

export const findFile = (data: Data, path: string) =>
  data.files.find((file) => file.content && (file.key === path || file.uuid === path));

/** Like `findFile`, but rejects the request if the file wasn't uploaded. */
export function getFile(data: Data, path: string): StoredFile {
  const file = findFile(data, path);
  if (!file) throw new HttpError(422, `The file "${path}" was not uploaded`);
  return file;
}

export function storeFile(data: Data, type: string, content: Buffer | null): StoredFile {
  const uuid = randomUUID();
  const file = { uuid, key: `files/${uuid}`, type, content };
  data.files.push(file);
  return file;
}

export function addStorageRoutes(api: Api) {
  const signUpload = (data: Data, type: string) => {
    const { uuid, key } = storeFile(data, type, null);
    return { uuid, key, url: `${api.url()}storage/${uuid}` };
  };

  const upload = { body: ['content_type'], required: ['content_type'] };
  api.on('POST', '/api/v3/storage/signed-storage-url', upload, ({ data, body }) =>
    signUpload(data, body.content_type),
  );
  api.on(
    'POST',
    '/inbox/api/storage/signed-storage-url',
    { ...upload, access: 'inbox' },
    ({ data, body }) => signUpload(data, body.content_type),
  );

  api.on('PUT', '/storage/:uuid', { access: 'public' }, ({ data, params, body, request }) => {
    const file = data.files.find((each) => each.uuid === params.uuid);
    if (!file) throw new HttpError(403, 'SignatureDoesNotMatch');
    if (request.headers['content-type'] !== file.type) {
      throw new HttpError(403, `Signed for the content type "${file.type}"`);
    }
    file.content = Buffer.isBuffer(body) ? body : Buffer.alloc(0);
    return '';
  });

  api.on('GET', '/api/v3/storage/storage/get', { query: ['path'] }, ({ data, query }) => {
    const file = findFile(data, query.plain.path);
    if (!file) return { status: 'error', message: 'File not found' };
    return { status: 'success', data: { url: `${api.url()}storage/${file.uuid}` } };
  });

  api.on(
    'POST',
    '/api/v3/core/text-translations/count-document-words',
    { body: ['file_key', 'file_name'], required: ['file_key', 'file_name'] },
    ({ data, body }) => {
      const file = getFile(data, body.file_key);
      const words = String(file.content).match(/\p{L}+/gu) ?? [];
      return { countedFiles: [{ wordsNumber: words.length }] };
    },
  );

  api.on('GET', '/storage/:uuid', { access: 'public' }, ({ data, params, reply }) => {
    const file = findFile(data, params.uuid);
    if (!file) throw new HttpError(404, 'NoSuchKey');
    return reply.type(file.type).send(file.content);
  });
}
