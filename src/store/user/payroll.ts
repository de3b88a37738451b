/*
 * Loads the list of payslips into the state, and downloads a single payslip to open it.
 * `USER_GET_PAYROLL_PDF` saves the PDF in the document cache under one spinner, then starts a
 * separate task that shows a second spinner, waits for it to fade and opens the file. Errors of
 * the list are ignored, those of the download are alerted.
 */
import { call, delay, spawn } from '@redux-saga/core/effects';
import { authHeaders } from '@/core/http/api';
import { ApiEndpoints, pathSegment } from '@/core/http/endpoints';
import { safeName } from '@/core/http/fileNames';
import { ensureDocument, ensurePdf } from '@/core/http/fileResponses';
import { HttpClient } from '@/core/http/httpClient';
import { documentCacheFolder, writeFile } from '@/platform/files';
import {
  alertErrors,
  authorised,
  cancelOnAccountChange,
  fetchForAccount,
  fetchWithSpinner,
  ignoreErrors,
  openDownload,
  parsed,
  put,
  recordsIn,
  requireData,
  withSpinner,
} from '../kit';
import type { Id } from './records';
import type { UserState } from './slice';

export const payrollRequests = {
  payroll: parsed(async () => {
    const response = await authorised.get(`${ApiEndpoints.payrolls}?sort=-month`);
    // A response without `payrolls` gives an empty list.
    const payrolls = recordsIn(requireData(response).payrolls ?? []);
    return { ...response, data: { ...response.data, payrolls } };
  }),

  downloadPayroll: parsed(async ({ id }: { id: Id }): Promise<string> => {
    const segment = pathSegment(id);
    const response = await HttpClient.download(
      `${ApiEndpoints.payrolls}/${segment}/download?path=${segment}.pdf`,
      await authHeaders(),
    );
    // The file name comes from the id itself, not from the segment encoded for the URL.
    // Downloading the same payslip again uses the same path.
    const path = `${documentCacheFolder}/${safeName(`${id}.pdf`)}`;
    // The checks run before `writeFile` is called, so a response that they reject leaves no file
    // behind.
    await writeFile(path, ensurePdf(ensureDocument(response).bytes));
    return path;
  }),
};

const SPINNER_DURATION_MS = 4000;

/** Wait until the spinner has faded out: the file viewer doesn't open before. */
const FADE_DURATION_MS = 300;

function* openPayslip(path: string) {
  yield* withSpinner('USER_SET_LOADING', function* () {
    yield delay(SPINNER_DURATION_MS);
  });
  // This delay is outside `withSpinner`, since the fading only starts when the spinner has been
  // switched off.
  yield delay(FADE_DURATION_MS);
  yield call(openDownload, path, 'application/pdf');
}

function* fetchPayslip(payslip: { id: Id }) {
  // If the download fails, this line throws and no task is started to open the file.
  const path = yield* fetchForAccount(payrollRequests.downloadPayroll, payslip);
  // Use `spawn`, so that this payslip also opens if the user requests another one meanwhile.
  yield spawn(cancelOnAccountChange, () => openPayslip(path));
}

declare module '@/core/appStore' {
  interface ActionFields {
    USER_SET_PAYROLL: { payload: UserState['payrolls'] };
    USER_GET_PAYROLL_PDF: { payload: { id: Id } };
  }
}

export const payrollSagas = [
  ...ignoreErrors({
    *USER_GET_PAYROLL() {
      // An error here skips the `put`, so the payslips in the state stay as they were.
      const payload = yield* fetchWithSpinner('USER_SET_LOADING', payrollRequests.payroll);
      yield put({ type: 'USER_SET_PAYROLL', payload });
    },
  }),
  ...alertErrors({
    *USER_GET_PAYROLL_PDF({ payload: payslip }) {
      yield* withSpinner('USER_SET_LOADING', fetchPayslip(payslip));
    },
  }),
];
