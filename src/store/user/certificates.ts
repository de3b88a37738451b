import { Config } from '@/core/config';
import { CertificateRequestType } from '@/core/constants';
import { dayOf } from '@/core/dates';
import { clientName } from '@/core/http/api';
import { ApiEndpoints, pathSegment } from '@/core/http/endpoints';
import { safeName } from '@/core/http/fileNames';
import { ensureFile, ensurePdf } from '@/core/http/fileResponses';
import { userError } from '@/core/http/serviceError';
import { ensureSameAccount } from '@/core/http/session';
import { get } from '@/i18n';
import { fromBase64 } from '@/platform/base64';
import { documentCacheFolder, downloadFolder, fetchFile, writeFile } from '@/platform/files';
import { authorised, parsed } from '../kit';
import type { Id } from './records';

type CertificateRequest = {
  type?: string;
  translator_id: Id;
  translator_name?: string | null;
  dob?: string | null;
  [field: string]: unknown;
};

const { gdprExportRequest, govtPdf, privatePdf, workingWithVT } = CertificateRequestType;

const fileNames: Record<string, string> = {
  [privatePdf]: 'Certificate Insurance',
  [workingWithVT]: 'Working with VT',
  [govtPdf]: 'Certificate Government ',
};

const saveCertificate = async (type: string, bytes: Uint8Array<ArrayBuffer>) => {
  const name = fileNames[type] ?? (safeName(type) || 'VTCertificate');
  // The brand ZEBAPP doesn't open the certificate, so save it where the user can find it.
  const folder = Config.ENV === 'ZEBAPP' ? downloadFolder : documentCacheFolder;
  const path = `${folder}/${name}.pdf`;
  await writeFile(path, ensurePdf(bytes));
  return path;
};

/** The server sends some errors with status 200. Converts them to the error of a failed request. */
const errorIn = (data: unknown) => ({ response: { status: 200, data } });

const employmentCertificate = async ({ dob, translator_name }: CertificateRequest) => {
  const values = {
    path: 'certificate.pdf',
    admin_name: `${Config.APP_NAME} `,
    dob,
    created_at: dayOf(),
    name: translator_name,
  };
  const query = Object.entries(values).map(
    ([key, value]) => `${key}=${encodeURIComponent(value ?? '')}`,
  );
  const data = await authorised.get(`${ApiEndpoints.generateCertificate}?${query.join('&')}`);
  if (!data.url) throw errorIn(data);
  return ensureFile(await fetchFile(data.url)).bytes;
};

const insuranceCertificate = async ({ type, translator_id }: CertificateRequest) => {
  const query = `requested_via=${clientName}&type=${encodeURIComponent(type ?? '')}`;
  const data = await authorised.get(`${ApiEndpoints.insuranceCertificate(translator_id)}?${query}`);
  if (typeof data !== 'string') throw errorIn(data);
  try {
    return fromBase64(data);
  } catch {
    throw userError(get('SOMETHING_WENT_WRONG'));
  }
};

export const certificateRequests = {
  /** Returns the path of the PDF, or the response to a GDPR export. */
  requestCertificate: parsed(async (request: CertificateRequest): Promise<unknown> => {
    const { type = '' } = request;
    if (type === gdprExportRequest) {
      delete request.type;
      const path = `${ApiEndpoints.exportGdprData}/${pathSegment(request.translator_id)}`;
      return authorised.post(path, request);
    }
    const certificate = type === workingWithVT ? employmentCertificate : insuranceCertificate;
    return saveCertificate(type, await ensureSameAccount(() => certificate(request)));
  }),
};
