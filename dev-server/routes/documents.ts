import { HttpError } from '../errors.ts';
import { nextId } from '../data.ts';
import { type RequestContext, type Api, ok } from '../api.ts';
import { pdf } from '../pdf.ts';
import { findFile, storeFile } from './storage.ts';

function ensureOwnFiles({ me, params }: RequestContext) {
  if (Number(params.id) !== me.id) throw new HttpError(403, 'Not your files');
}

/** Profile pictures, an interpreter's documents, and certificates. */
export function addDocumentRoutes(api: Api) {
  const files = '/api/v3/core/users/:id/files';
  const photo = '/api/v3/core/users/:id/photo';

  // Return the list itself: the app expects this response without the record that `ok` adds.
  api.on('GET', files, {}, (context) => {
    ensureOwnFiles(context);
    return context.data.documents.filter((each) => each.user_id === context.me.id);
  });
  api.on('POST', files, { body: ['name', 'key', 'type'], required: ['name', 'key'] }, (context) => {
    ensureOwnFiles(context);
    const { data, me, body } = context;
    const file = findFile(data, body.key);
    if (!file) throw new HttpError(422, `No file was uploaded under "${body.key}"`);
    const document = {
      id: nextId(data.documents),
      user_id: me.id,
      name: body.name,
      display_name: body.name,
      path: file.key,
      // The app needs the type of the file, such as "pdf", to open it.
      type: file.type.split('/')[1],
    };
    data.documents.push(document);
    return ok(document);
  });
  api.on('DELETE', files, { body: ['id'], required: ['id'] }, (context) => {
    ensureOwnFiles(context);
    const { data, me, body } = context;
    const index = data.documents.findIndex((each) => each.id === body.id && each.user_id === me.id);
    if (index < 0) throw new HttpError(404, 'Unknown document');
    data.documents.splice(index, 1);
    return ok({});
  });

  api.on(
    'POST',
    photo,
    { query: ['locale'], body: ['name', 'type', 'key'], required: ['key'] },
    (context) => {
      ensureOwnFiles(context);
      const file = findFile(context.data, context.body.key);
      if (!file) throw new HttpError(422, `No file was uploaded under "${context.body.key}"`);
      (context.me.translator_data ?? context.me.customer_data)!.photo = file.key;
      return ok({ photo: file.key });
    },
  );
  api.on('DELETE', photo, {}, (context) => {
    ensureOwnFiles(context);
    (context.me.translator_data ?? context.me.customer_data)!.photo = null;
    return ok({});
  });

  api.on(
    'POST',
    '/api/v3/core/export-gdpr-data/:id',
    { body: ['translator_id', 'translator_name', 'dob', 'created_by', 'name', 'email', 'created'] },
    ({ data, me, body }) => {
      const text = JSON.stringify(body);
      // If the response was lost, the app repeats the request: don't send the same mail twice.
      if (!data.mails.some((mail) => mail.text === text))
        data.mails.push({ to: me.email, subject: 'Your data', text });
      return ok({});
    },
  );
  api.on(
    'GET',
    '/api/v3/core/generate/certificate',
    { query: ['path', 'admin_name', 'dob', 'created_at', 'name'] },
    ({ data, query }) => {
      const content = pdf(`${query.plain.name} arbetar med ${query.plain.admin_name}`);
      const file = storeFile(data, 'application/pdf', content);
      return { status: 'success', url: `${api.url()}storage/${file.uuid}` };
    },
  );
  api.on(
    'GET',
    '/api/v3/financial/translators/:id/insurance-certificate',
    { query: ['requested_via', 'type'] },
    ({ query }) => pdf(`Intyg (${query.plain.type})`).toString('base64'),
  );
}
