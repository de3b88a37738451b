import { call, delay, spawn } from '@redux-saga/core/effects';
import { Config } from '@/core/config';
import { CertificateRequestType } from '@/core/constants';
import { dayOf } from '@/core/dates';
import { authHeaders, clientName } from '@/core/http/api';
import { ApiEndpoints, pathSegment } from '@/core/http/endpoints';
import { safeName } from '@/core/http/fileNames';
import { ensureDocument, ensureFile, ensurePdf } from '@/core/http/fileResponses';
import { FileTransferService } from '@/core/http/fileTransfer';
import { HttpClient } from '@/core/http/httpClient';
import { userError } from '@/core/http/serviceError';
import { ensureSameAccount } from '@/core/http/session';
import { get } from '@/i18n';
import { fromBase64 } from '@/platform/base64';
import { documentCacheFolder, downloadFolder, fetchFile, writeFile } from '@/platform/files';
import {
  authorised,
  withSpinner,
  requireData,
  fetchForAccount,
  isRejectedByServer,
  fetchWithSpinner,
  openDownload,
  parsed,
  put,
  ignoreErrors,
  recordsIn,
  cancelOnAccountChange,
  alertErrors,
} from '../kit';
import { storedAccount } from '../session/profiles';
import type { Id } from './records';

export type StagedDocument = {
  fileURL: string;
  fileType: string | null;
  fileName: string;
  /** The type of document, chosen by the interpreter. */
  type: string;
};

const filesPath = async () => ApiEndpoints.userFiles((await storedAccount()).id);

/**
 * The responses to accepted documents. If one of several documents fails, a retry only sends that
 * one.
 */
const responses = new WeakMap<StagedDocument, unknown>();
/** Documents that were sent, but got no response. */
const unconfirmed = new WeakSet<StagedDocument>();

/** The interpreter's own documents, such as diplomas. */
export const documents = {
  uploadDocuments: parsed(async (staged: StagedDocument[]) => {
    const waiting = staged.filter((document) => !responses.has(document));
    const uploads = await FileTransferService.multipleUpload(
      waiting.map(({ fileURL, fileType }) => ({ uri: fileURL, type: fileType })),
    );
    const path = await filesPath();
    const results = await Promise.allSettled(
      waiting.map(async (document, index) => {
        const { fileName: name, type } = document;
        const request = { name, key: uploads[index].key, type };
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
    for (const result of results) if (result.status === 'rejected') throw result.reason;
    const all = staged.map((document) => responses.get(document));
    for (const document of staged) responses.delete(document);
    return all;
  }),
  isUploaded: (document: StagedDocument) => responses.has(document),
  isUnconfirmed: (document: StagedDocument) => unconfirmed.has(document),

  getTranslatorDocuments: parsed(async () => authorised.get(await filesPath())),

  deleteTranslatorDocument: parsed(async ({ id }: { id: number }) =>
    authorised.delete(await filesPath(), { id }),
  ),
};

type CertificateRequest = {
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

const saveCertificate = async (type: string, bytes: Uint8Array<ArrayBuffer>) => {
  const title = titles[type] ?? (safeName(type) || 'VTCertificate');
  // ZEBAPP doesn't open the file: save it in the folder for downloads, where the user finds it.
  const folder = Config.ENV === 'ZEBAPP' ? downloadFolder : documentCacheFolder;
  const path = `${folder}/${title}.pdf`;
  await writeFile(path, ensurePdf(bytes));
  return path;
};

/** Wraps an error that came with status 200, so that it is handled like a failed request. */
const errorIn = (data: unknown) => ({ response: { status: 200, data } });

/** Fetches a certificate that the interpreter works for the agency. */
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

export const certificates = {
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

/** The interpreter's payslips. */
export const payroll = {
  payroll: parsed(async () => {
    const response = await authorised.get(`${ApiEndpoints.payrolls}?sort=-month`);
    const payrolls = recordsIn(requireData(response).payrolls ?? []);
    return { ...response, data: { ...response.data, payrolls } };
  }),

  /** Downloads a payslip. Returns its path on the device. */
  downloadPayroll: parsed(async ({ id }: { id: Id }): Promise<string> => {
    const segment = pathSegment(id);
    const response = await HttpClient.download(
      `${ApiEndpoints.payrolls}/${segment}/download?path=${segment}.pdf`,
      await authHeaders(),
    );
    const path = `${documentCacheFolder}/${safeName(`${id}.pdf`)}`;
    await writeFile(path, ensurePdf(ensureDocument(response).bytes));
    return path;
  }),
};

const SPINNER_DURATION = 4000;
/** Milliseconds until the spinner has faded out. The file viewer doesn't open before. */
const FADE_DURATION = 300;

function* openSoon(path: string) {
  yield* withSpinner('USER_SET_LOADING', function* () {
    yield delay(SPINNER_DURATION);
  });
  yield delay(FADE_DURATION);
  yield call(openDownload, path, 'application/pdf');
}

function* fetchPayslip(payslip: { id: Id }) {
  const path = yield* fetchForAccount(payroll.downloadPayroll, payslip);
  // Use `spawn`, so that this payslip also opens if the user requests another one meanwhile. It
  // doesn't open after a sign-out.
  yield spawn(cancelOnAccountChange, () => openSoon(path));
}

export const paySagas = [
  ...ignoreErrors({
    *USER_GET_PAYROLL() {
      const payload = yield* fetchWithSpinner('USER_SET_LOADING', payroll.payroll);
      yield put({ type: 'USER_SET_PAYROLL', payload });
    },
  }),
  ...alertErrors({
    *USER_GET_PAYROLL_PDF({ payload: payslip }) {
      yield* withSpinner('USER_SET_LOADING', fetchPayslip(payslip));
    },
  }),
];
