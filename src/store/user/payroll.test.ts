/*
 * Tests the payslip download from the action to the file viewer, and the checks that keep a bad
 * response off the device. The first tests use a fake clock and read `mockDevice.viewed` to see
 * what was opened. The last one calls `UserService.downloadPayroll` directly, so that the
 * rejection reaches the test, and then looks for the file on disk.
 */
import { existsSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { AccountStore } from '@/core/storage';
import { app } from '@/core/testing/app';
import * as files from '@/platform/files';
import { mockDevice } from '@/platform/testing/mockDevice';
import { until } from '../testing/session';
import { user as userModule } from '.';
import { UserService } from './service';
import { message, run, session, user } from './testing/userSession';

const { actions } = userModule;

/**
 * `mockDevice.documents` is a file URL, but `existsSync` needs a plain path for a string.
 */
const isMissing = (name: string) => !existsSync(fileURLToPath(`${mockDevice.documents}/${name}`));

test('opens a payslip after the spinner has faded out', async () => {
  await run(actions.getPayroll());
  const [payroll] = user().payrolls.data!.payrolls!;
  session.store.dispatch(actions.getPayrollPDF(payroll));
  await until(() => jest.getTimerCount() && session.requestLines().at(-1)!.endsWith('/download'));
  // Each poll moves the clock by 100 ms. The delays of 4000 and 300 ms need at least 43 steps, and
  // the second one only starts after the first has ended.
  await until(() => {
    jest.advanceTimersByTime(100);
    return mockDevice.viewed.length;
  });
  expect(mockDevice.viewed).toEqual([`${mockDevice.documents}/${payroll.id}.pdf`]);
  expect(user().loading).toBe(false);

  session.server.fail('/download', 500);
  await run(actions.getPayrollPDF(payroll));
  expect(mockDevice.viewed).toHaveLength(1);
});

test('doesn’t open a payslip when the user signs out before it opens', async () => {
  mockDevice.viewed = [];
  // Takes the id from the server's data, because this test doesn't load the payslips into the
  // state.
  const [{ id }] = session.server.data.payrolls.filter(({ user_id }) => user_id === 201);
  session.store.dispatch(actions.getPayrollPDF({ id }));
  // The second spinner starts when the payslip has loaded.
  const spinners = () => session.store.types().filter((type) => type === 'USER_SET_LOADING');
  await until(() => spinners().length === 2);
  session.store.dispatch({ type: 'ACCOUNT_LEFT' });
  session.store.dispatch(actions.logout());
  // The async variant lets promises settle between timers. A task that was still alive would get
  // through both delays, 4000 + 300 = 4300 ms, and open the payslip within these 5000 ms.
  await jest.advanceTimersByTimeAsync(5000);
  expect([mockDevice.viewed, user().loading]).toEqual([[], false]);
});

test('doesn’t open a payslip when the user signs out before it has loaded', async () => {
  mockDevice.viewed = [];
  // Holds the response back, so that the sign-out is complete before the payslip arrives.
  const release = session.server.hold('/download');
  const [{ id }] = session.server.data.payrolls.filter(({ user_id }) => user_id === 201);
  session.store.dispatch(actions.getPayrollPDF({ id }));
  await until(() => session.requestLines().at(-1)?.endsWith('/download'));
  await AccountStore.logout(201);
  release();
  await until(() => !user().loading);
  jest.advanceTimersByTime(5000);
  expect([mockDevice.viewed, app.scenes]).toEqual([[], []]);
});

test('shows a message when no app can open a payslip', async () => {
  jest.spyOn(files, 'openFile').mockRejectedValue(new Error('No viewer'));
  await run(actions.getPayroll());
  const [payroll] = user().payrolls.data!.payrolls!;
  session.store.dispatch(actions.getPayrollPDF(payroll));
  expect(await until(message)).toMatch(/^warning: ./);
});

// In the second case the status is 200, so only the content of the response can give the error
// away.
test.each([
  ['an error page', 500, 'oops'],
  ['an error with the status 200', 200, { status: 'error', message: 'Not ready' }],
])("doesn't store %s as a payslip", async (_, status, body) => {
  const [{ id }] = session.server.data.payrolls;
  // A payslip with the same name from an earlier test would make the check for a missing file
  // fail.
  await files.clearDocumentCache();
  session.server.fail('/download', status, body);
  await expect(UserService.downloadPayroll({ id })).rejects.toMatchObject({ status });
  expect(isMissing(`${id}.pdf`)).toBe(true);
});
