/*
 * Manages a user's documents and photo, mails them their personal data and creates PDF
 * certificates. Documents and photos arrive as the `key` of a file that is already in the storage,
 * and the data keeps a reference to it. The routes with the user's id in a files or photo path
 * call `ensureOwnFiles` before they read or change anything. Deleting there drops the reference
 * and doesn't ask the storage to delete the file.
 */
import { type RequestContext, type Api, ok } from '../api.ts';
import { HttpError } from '../errors.ts';
import { getById, nextId, remove } from '../lists.ts';
import { createPdf } from '../pdf.ts';
import { getFile, storeFile } from './storage.ts';

/**
 * The id in the path is text, so it is converted before the comparison. Text that is no number
 * becomes NaN, which equals no id, and ends in the 403 too.
 */
function ensureOwnFiles({ me, params }: RequestContext) {
  if (Number(params.id) !== me.id) throw new HttpError(403, 'Not your files');
}

const findOwnDocuments = ({ data, me }: RequestContext) =>
  data.documents.filter((each) => each.user_id === me.id);

export function addDocumentRoutes(api: Api) {
  const filesPath = '/api/v3/core/users/:id/files';
  const photoPath = '/api/v3/core/users/:id/photo';

  // The app expects a plain array in this response, without the usual `ok`.
  api.on('GET', filesPath, {}, (context) => {
    ensureOwnFiles(context);
    return findOwnDocuments(context);
  });
  api.on(
    'POST',
    filesPath,
    { body: ['name', 'key', 'type'], required: ['name', 'key'] },
    (context) => {
      ensureOwnFiles(context);
      const { data, me, body } = context;
      const file = getFile(data, body.key);
      // The type comes from the stored file and not from the `type` in the body: "application/pdf"
      // gives "pdf", "image/jpeg" gives "jpeg".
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
    },
  );
  api.on('DELETE', filesPath, { body: ['id'], required: ['id'] }, (context) => {
    ensureOwnFiles(context);
    // Search among the user's own documents, so that the id of another user's document counts as
    // unknown.
    const document = getById(findOwnDocuments(context), context.body.id, 'document');
    remove(context.data.documents, document);
    return ok({});
  });

  api.on(
    'POST',
    photoPath,
    { query: ['locale'], body: ['name', 'type', 'key'], required: ['key'] },
    (context) => {
      ensureOwnFiles(context);
      const file = getFile(context.data, context.body.key);
      // If a user has both kinds of data, the photo goes to `translator_data`. The `!` relies on
      // each user having at least one of them. The DELETE route below chooses in the same way, so
      // it clears the same photo.
      (context.me.translator_data ?? context.me.customer_data)!.photo = file.key;
      return ok({ photo: file.key });
    },
  );
  api.on('DELETE', photoPath, {}, (context) => {
    ensureOwnFiles(context);
    (context.me.translator_data ?? context.me.customer_data)!.photo = null;
    return ok({});
  });

  api.on(
    'POST',
    '/api/v3/core/export-gdpr-data/:id',
    { body: ['translator_id', 'translator_name', 'dob', 'created_by', 'name', 'email', 'created'] },
    ({ data, me, body }) => {
      // The text of the mail also serves to recognize a repetition: the same fields in the same
      // order give the same JSON, while one changed value leads to a new mail.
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
      const content = createPdf(`${query.plain.name} arbetar med ${query.plain.admin_name}`);
      const file = storeFile(data, 'application/pdf', content);
      // The parts are joined without a slash, so `api.url()` has to end with one.
      return { status: 'success', url: `${api.url()}storage/${file.uuid}` };
    },
  );
  // Unlike the certificate above, this one isn't stored: the response is the PDF itself as base64
  // text.
  api.on(
    'GET',
    '/api/v3/financial/translators/:id/insurance-certificate',
    { query: ['requested_via', 'type'] },
    ({ query }) => createPdf(`Intyg (${query.plain.type})`).toString('base64'),
  );
}
