import { authHeaders } from '@/core/http/authHeaders';
import { ApiEndpoints, pathSegment } from '@/core/http/endpoints';
import { HttpClient } from '@/core/http/httpClient';
import { documentsFolder, writeBase64 } from '@/platform/files';
import { authorised } from '../../kit/authorised';
import { parsed } from '../../kit/parsed';
import { safeName } from '../fileNames';
import type { Id } from '../records';
import { ensureDocument } from './ensureFile';

export const payroll = {
  payroll: parsed(async () => (await authorised.get(`${ApiEndpoints.payrolls}?sort=-month`)).data),

  /** Gives the path of the payslip on the device. */
  downloadPayroll: parsed(async ({ id }: { id: Id }): Promise<string> => {
    const segment = pathSegment(id);
    const answer = await HttpClient.download(
      `${ApiEndpoints.payrolls}/${segment}/download?path=${segment}.pdf`,
      await authHeaders(),
    );
    const path = `${documentsFolder}/${safeName(`${id}.pdf`)}`;
    await writeBase64(path, ensureDocument(answer).data);
    return path;
  }),
};
