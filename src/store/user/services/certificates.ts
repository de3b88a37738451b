import { ApiEndpoints, pathSegment } from '@/core/http/endpoints';
import { CertificateRequestType } from '@/core/constants';
import { dayjs } from '@/core/dates';
import { origin } from '@/core/http/origin';
import { documentsFolder, fetchFile, writeBase64 } from '@/platform/files';
import { authorised } from '../../kit/authorised';
import { parsed } from '../../kit/parsed';
import { safeName } from '../fileNames';
import type { Id } from '../records';
import { ensureFile } from './ensureFile';

export type CertificateRequest = {
  type?: string;
  translator_id: Id;
  translator_name?: string | null;
  dob?: string | null;
  [field: string]: unknown;
};

const { gdprExportRequest, govtPdf, privatePdf, workingWithVT } = CertificateRequestType;

const titles: Record<string, string> = {
  [privatePdf]: 'Certificate Insurance',
  [workingWithVT]: 'Working with VT',
  [govtPdf]: 'Certificate Government ',
};

const save = async (type: string, base64: string) => {
  const title = titles[type] ?? (safeName(type) || 'VTCertificate');
  const path = `${documentsFolder}/${title}.pdf`;
  await writeBase64(path, base64);
  return path;
};

/** An error that the back-end reports with a good status, in place of what was asked for. */
const errorIn = (data: unknown) => ({ response: { status: 200, data } });

/** The agency confirms that the interpreter works with it. */
const employmentCertificate = async ({ dob, translator_name }: CertificateRequest) => {
  const values = {
    path: 'certificate.pdf',
    admin_name: 'Vantorel ',
    dob,
    created_at: dayjs().format('YYYY-MM-DD'),
    name: translator_name,
  };
  const query = Object.entries(values).map(
    ([key, value]) => `${key}=${encodeURIComponent(value ?? '')}`,
  );
  const { data } = await authorised.get(`${ApiEndpoints.generateCertificate}?${query.join('&')}`);
  if (!data.url) throw errorIn(data);
  return ensureFile(await fetchFile(data.url)).data;
};

const insuranceCertificate = async ({ type, translator_id }: CertificateRequest) => {
  const query = `requested_via=${origin}&type=${encodeURIComponent(type ?? '')}`;
  const { data } = await authorised.get(
    `${ApiEndpoints.insuranceCertificate(translator_id)}?${query}`,
  );
  if (typeof data !== 'string') throw errorIn(data);
  return data;
};

export const certificates = {
  /** Gives the path of the finished PDF; for an export of the user's data, the answer. */
  requestCertificate: parsed(async (request: CertificateRequest): Promise<unknown> => {
    const { type = '' } = request;
    if (type === gdprExportRequest) {
      delete request.type;
      const path = `${ApiEndpoints.exportGdprData}/${pathSegment(request.translator_id)}`;
      return (await authorised.post(path, request)).data;
    }
    const certificate = type === workingWithVT ? employmentCertificate : insuranceCertificate;
    return save(type, await certificate(request));
  }),
};
