import { AccountStore } from '@/core/storage';
import { app } from '@/core/testing/app';
import * as files from '@/platform/files';
import { phone } from '@/platform/testing/phone';
import { until } from '../testing/signedIn';
import { agency, message, requests, run, store, user } from '../testing/userPhone';
import { user as userModule } from '.';

const { actions } = userModule;

test('a payslip opens when the spinner has gone', async () => {
  await run(actions.getPayroll());
  const [payroll] = user().payrolls.data!.payrolls!;
  store.dispatch(actions.getPayrollPDF(payroll));
  await until(() => jest.getTimerCount() && requests().at(-1)!.endsWith('/download'));
  await until(() => {
    jest.advanceTimersByTime(100);
    return phone.viewed.length;
  });
  expect(phone.viewed).toEqual([`${phone.documents}/${payroll.id}.pdf`]);
  expect(user().loading).toBe(false);

  agency.fail('/download', 500);
  await run(actions.getPayrollPDF(payroll));
  expect(phone.viewed).toHaveLength(1);
});

test('a payslip that waits for its spinner when its owner leaves opens for nobody', async () => {
  phone.viewed = [];
  const [{ id }] = agency.data.payrolls.filter(({ user_id }) => user_id === 201);
  store.dispatch(actions.getPayrollPDF({ id }));
  await until(() => jest.getTimerCount() && requests().at(-1)?.endsWith('/download'));
  store.dispatch({ type: 'ACCOUNT_LEFT' });
  store.dispatch(actions.logout());
  jest.advanceTimersByTime(5000);
  expect([phone.viewed, user().loading]).toEqual([[], false]);
});

test('a payslip that comes when its owner has left opens for nobody', async () => {
  phone.viewed = [];
  const answer = agency.hold('/download');
  const [{ id }] = agency.data.payrolls.filter(({ user_id }) => user_id === 201);
  store.dispatch(actions.getPayrollPDF({ id }));
  await until(() => requests().at(-1)?.endsWith('/download'));
  await AccountStore.logout(201);
  answer();
  await until(() => !user().loading);
  jest.advanceTimersByTime(5000);
  expect([phone.viewed, app.scenes]).toEqual([[], []]);
});

test('a payslip that no app can open says so', async () => {
  jest.spyOn(files, 'openFile').mockRejectedValue(new Error('No viewer'));
  await run(actions.getPayroll());
  const [payroll] = user().payrolls.data!.payrolls!;
  store.dispatch(actions.getPayrollPDF(payroll));
  expect(await until(message)).toMatch(/^warning: ./);
});
