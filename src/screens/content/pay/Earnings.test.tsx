import { act, fireEvent, screen } from '@testing-library/react-native';
import { waitUntil } from '@/components/testing/waitUntil';
import { render } from '@/components/testing/render';
import { Config } from '@/core/config';
import { dayjs } from '@/core/dates';
import { get } from '@/i18n';
import { mockDevice } from '@/platform/testing/mockDevice';
import { setUpSession } from '@/store/testing/session';
import { pullToRefresh } from '../../interpreter/testing/interpreterSession';
import { Earnings } from './Earnings';
import { EarningsList } from './EarningsList';

const session = setUpSession();
const button = (name: string | RegExp) => screen.getByRole('button', { name });
const labels = (name: RegExp) =>
  screen.queryAllByRole('button', { name }).map(({ props }) => props.accessibilityLabel);

const monthAt = (monthOffset: number) => dayjs().startOf('month').add(monthOffset, 'months');
const monthName = (monthOffset: number, format = 'MMM YYYY') =>
  monthAt(monthOffset).format(format).toUpperCase();

let lastId = 100;
/**
 * `monthOffset`: 0 is the current month, -1 the previous one. The pay for a month is paid on the
 * tenth of the next one.
 */
const addPayroll = (monthOffset: number, gross_salary: number, more = {}) => {
  const payroll = {
    id: (lastId += 1),
    user_id: 201,
    month: monthAt(monthOffset).format('YYYY-MM'),
    gross_salary,
    payment_date: monthAt(monthOffset + 1).format('YYYY-MM-10'),
    ...more,
  };
  session.server.data.payrolls.push(payroll);
  return payroll;
};

beforeEach(() => void (session.server.data.payrolls = []));
const open = async (element = <Earnings />) => {
  await render(element, session.store);
  await waitUntil(
    () => session.requestLines('payrolls').length && !session.store.getState().user.loading,
  );
};

test('lists payments from newest to oldest, and opens the current month', async () => {
  addPayroll(-13, -20);
  addPayroll(-1, 1234.5);
  addPayroll(0, 900, { is_daily_preview: 1 });
  addPayroll(-2, 0);
  await open();
  expect(screen.getByText('2114.50 kr')).toBeTruthy();
  expect(labels(/ kr$/)).toEqual([
    `${monthName(0)}, ${get('PREVIEW')}, 900.00 kr`,
    `${monthName(-1)}, 1234.50 kr`,
    `${monthName(-2)}, 0 kr`,
    `${monthName(-13)}, -20 kr`,
  ]);
  expect(screen.getByText(monthAt(1).format('YYYY-MM-10'))).toBeTruthy();

  await fireEvent.press(button(/900.00 kr/));
  expect(screen.queryByText(get('DATE_ISSUED'))).toBeNull();
});

test('shows the payments for a month’s work when its bar in the chart is pressed', async () => {
  addPayroll(-12, 1);
  addPayroll(-11, 2);
  addPayroll(-1, 3);
  addPayroll(-1, 4);
  addPayroll(1, 5);
  addPayroll(2, 6);
  await open();
  expect(labels(/\.\d\d$/)).toEqual([
    `${monthName(-10, 'MMM YY')}, 2.00`,
    `${monthName(0, 'MMM YY')}, 3.00`,
    `${monthName(2, 'MMM YY')}, 5.00`,
  ]);
  await fireEvent.press(button(/, 3.00$/));
  await waitUntil(() => screen.queryAllByText(get('DATE_ISSUED')).length);
  expect(screen.getAllByText(monthAt(0).format('YYYY-MM-10'))).toHaveLength(2);
});

test('opens the payslip of a month', async () => {
  mockDevice.viewed = [];
  const { id } = addPayroll(0, 900);
  await open();
  await fireEvent.press(button(get('DOWNLOAD')));
  await waitUntil(() => mockDevice.viewed.length);
  expect(mockDevice.viewed).toEqual([`${mockDevice.documents}/${id}.pdf`]);
});

test.each([
  ['a server error', 500, {}],
  ['a response in HTML', 200, '<html>Sign in to the hotel</html>'],
])(
  'shows dashes instead of earnings after %s, and the earnings after a retry',
  async (_, status, body) => {
    session.server.fail(/payrolls|fields/, status, body);
    await open();
    await waitUntil(() => screen.queryByRole('button', { name: get('REFRESH') }));
    expect(screen.getAllByText('–')).toHaveLength(3);
    expect(screen.queryByText(get('NO_DATA'))).toBeNull();
    session.server.respond(/payrolls|fields/, {
      data: { payrolls: [null, addPayroll(0, 700)] },
      meta: { total: 700, pagination: { total: 4 } },
    });
    await fireEvent.press(button(get('REFRESH')));
    await waitUntil(() => screen.queryAllByText('700.00 kr').length);
    expect(screen.getAllByText('4')).toHaveLength(2);
  },
);

test("offers a retry if the payments can't be reloaded", async () => {
  addPayroll(0, 700);
  await open();
  await screen.findAllByText('700.00 kr');
  await waitUntil(() => !screen.queryByText('–'));
  session.server.fail(/payrolls|fields/, 500, {}, 3);
  await pullToRefresh();
  await waitUntil(() => screen.queryAllByText('–').length === 2);
  await fireEvent.press(await screen.findByText(get('REFRESH')));
  await waitUntil(() => !screen.queryByText(get('REFRESH')) && !screen.queryByText('–'));
});

test('loads no payments if earnings are turned off for the brand', async () => {
  Config.EARNINGS = 'false';
  await render(<Earnings />, session.store);
  delete Config.EARNINGS;
  expect(screen.getByText(get('EARNING_UNDER_CONSTRUCTION'))).toBeTruthy();
  expect(session.requestLines('payrolls')).toEqual([]);
});

test('closes the open payment when the user opens another one', async () => {
  const [first, second] = [addPayroll(0, 1), addPayroll(-1, 2)];
  await open(<EarningsList />);
  for (const { id, month } of [first, second, second]) {
    await fireEvent.press(button(new RegExp(`^${month}`)));
    expect(screen.getByText(String(id))).toBeTruthy();
    expect(screen.getAllByText(get('PAYMENT_ID'))).toHaveLength(1);
  }
});

test('shows a new payment after the list was reloaded', async () => {
  await open(<EarningsList />);
  const third = addPayroll(-2, 3);
  await act(() => session.store.dispatch({ type: 'USER_GET_PAYROLL' }));
  await waitUntil(() => screen.queryByText('3.00 kr'));
  expect(button(new RegExp(`^${third.month}`))).toBeTruthy();
});
