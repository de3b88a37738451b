/*
 * Tests what happens to a payslip between its download and its opening in the file viewer. The
 * tests dispatch `getPayrollPDF`, wait for the download request, move the fake clock past the
 * spinner and check which paths the mock device has viewed. They also cover an owner who leaves at
 * different moments, and a viewer that fails.
 */
import { AccountStore } from '@/core/storage';
import { app } from '@/core/testing/app';
import * as files from '@/platform/files';
import { mockDevice } from '@/platform/testing/mockDevice';
import { until } from '../testing/session';
import { message, run, session, user } from './testing/userSession';
import { user as userModule } from '.';

const { actions } = userModule;

test('a payslip opens when the spinner has gone', async () => {
  await run(actions.getPayroll());
  const [payroll] = user().payrolls.data!.payrolls!;
  session.store.dispatch(actions.getPayrollPDF(payroll));
  // A pending timer shows that the wait before the opening has begun.
  await until(() => jest.getTimerCount() && session.requestLines().at(-1)!.endsWith('/download'));
  // The clock moves in small steps, because a later delay is only scheduled once the earlier one
  // has fired and its promise has settled.
  await until(() => {
    jest.advanceTimersByTime(100);
    return mockDevice.viewed.length;
  });
  expect(mockDevice.viewed).toEqual([`${mockDevice.documents}/${payroll.id}.pdf`]);
  expect(user().loading).toBe(false);

  // `viewed` isn't cleared, so the length of 1 below is still the first payslip.
  session.server.fail('/download', 500);
  await run(actions.getPayrollPDF(payroll));
  expect(mockDevice.viewed).toHaveLength(1);
});

test('a payslip that waits for its spinner when its owner leaves opens for nobody', async () => {
  mockDevice.viewed = [];
  const [{ id }] = session.server.data.payrolls.filter(({ user_id }) => user_id === 201);
  session.store.dispatch(actions.getPayrollPDF({ id }));
  await until(() => jest.getTimerCount() && session.requestLines().at(-1)?.endsWith('/download'));
  // The owner leaves while the timer is pending, after the request has been made.
  session.store.dispatch({ type: 'ACCOUNT_LEFT' });
  session.store.dispatch(actions.logout());
  jest.advanceTimersByTime(5000);
  expect([mockDevice.viewed, user().loading]).toEqual([[], false]);
});

test('a payslip that comes when its owner has left opens for nobody', async () => {
  mockDevice.viewed = [];
  const answer = session.server.hold('/download');
  const [{ id }] = session.server.data.payrolls.filter(({ user_id }) => user_id === 201);
  session.store.dispatch(actions.getPayrollPDF({ id }));
  await until(() => session.requestLines().at(-1)?.endsWith('/download'));
  // The logout has to finish before `answer()` lets the response through.
  await AccountStore.logout(201);
  answer();
  await until(() => !user().loading);
  jest.advanceTimersByTime(5000);
  expect([mockDevice.viewed, app.scenes]).toEqual([[], []]);
});

test('a payslip that no app can open says so', async () => {
  jest.spyOn(files, 'openFile').mockRejectedValue(new Error('No viewer'));
  await run(actions.getPayroll());
  const [payroll] = user().payrolls.data!.payrolls!;
  session.store.dispatch(actions.getPayrollPDF(payroll));
  // Any text will do, as long as it is a warning and not empty.
  expect(await until(message)).toMatch(/^warning: ./);
});
