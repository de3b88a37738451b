import { ApiEndpoints } from '@/core/http/endpoints';
import { FileTransferService } from '@/core/http/fileTransfer';
import { authorised } from '../../kit/authorised';
import { parsed } from '../../kit/parsed';
import { storedAccount } from '../../session/storedAccount';

export type StagedDocument = {
  fileURL: string;
  fileType: string | null;
  fileName: string;
  /** The kind of document that the interpreter chose. */
  type: string;
};

const filesPath = async () => ApiEndpoints.userFiles((await storedAccount()).id);

/** The papers that an interpreter has handed in. */
export const documents = {
  uploadDocuments: parsed(async (staged: StagedDocument[]) => {
    const uploads = await FileTransferService.multipleUpload(
      staged.map(({ fileURL, fileType }) => ({ uri: fileURL, type: fileType })),
    );
    const path = await filesPath();
    return Promise.all(
      staged.map(({ fileName, type }, index) =>
        authorised.post(path, { name: fileName, key: uploads[index].key, type }),
      ),
    );
  }),

  getTranslatorDocuments: parsed(async () => (await authorised.get(await filesPath())).data),

  deleteTranslatorDocument: parsed(
    async ({ id }: { id: number }) => (await authorised.delete(await filesPath(), { id })).data,
  ),
};
