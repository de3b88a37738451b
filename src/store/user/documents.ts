/*
 * Uploads a user's documents in two steps: first the files, then one request per document that
 * registers the key of its file. The outcome is remembered per document object between calls, so a
 * retry must pass the same objects.
 */
import { ApiEndpoints } from '@/core/http/endpoints';
import { FileTransferService } from '@/core/http/fileTransfer';
import { authorised, isRejectedByServer, parsed } from '../kit';
import { storedAccount } from '../session/profiles';

export type StagedDocument = {
  fileURL: string;
  fileType: string | null;
  fileName: string;
  type: string;
};

const filesPath = async () => ApiEndpoints.userFiles((await storedAccount()).id);

/** The responses to accepted documents, so that a retry only sends the documents that failed. */
const responses = new WeakMap<StagedDocument, unknown>();
/** Documents that were sent, but got no response. */
const unconfirmed = new WeakSet<StagedDocument>();

export const documentRequests = {
  uploadDocuments: parsed(async (staged: StagedDocument[]) => {
    const unsent = staged.filter((document) => !responses.has(document));
    const uploads = await FileTransferService.multipleUpload(
      unsent.map(({ fileURL, fileType }) => ({ uri: fileURL, type: fileType })),
    );
    const path = await filesPath();
    // Waits for every request, so that one failure doesn't hide which others were accepted.
    const results = await Promise.allSettled(
      unsent.map(async (document, index) => {
        const { fileName: name, type } = document;
        const request = { name, key: uploads[index].key, type };
        // Marked before sending. A response or a clear rejection by the server removes the mark;
        // after a lost connection it stays.
        unconfirmed.add(document);
        try {
          responses.set(document, await authorised.post(path, request));
          unconfirmed.delete(document);
        } catch (failure) {
          if (isRejectedByServer(failure)) unconfirmed.delete(document);
          throw failure;
        }
      }),
    );
    // Throws the first failure in the order of `unsent`; the accepted responses stay remembered
    // for the retry.
    for (const result of results) if (result.status === 'rejected') throw result.reason;
    const allResponses = staged.map((document) => responses.get(document));
    // Forgotten once all have succeeded, so passing the same objects later sends them again.
    for (const document of staged) responses.delete(document);
    return allResponses;
  }),

  isUploaded: (document: StagedDocument) => responses.has(document),
  isUnconfirmed: (document: StagedDocument) => unconfirmed.has(document),

  getTranslatorDocuments: parsed(async () => authorised.get(await filesPath())),

  deleteTranslatorDocument: parsed(async ({ id }: { id: number }) =>
    authorised.delete(await filesPath(), { id }),
  ),
};
