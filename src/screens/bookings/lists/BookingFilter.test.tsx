import { act, fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { Config } from '@/core/config';
import { app } from '@/core/testing/app';
import { setUpSession, until } from '@/store/testing/session';
import { BookingFilter } from './BookingFilter';

const session = setUpSession();
const finish = jest.fn();

beforeEach(async () => {
  finish.mockClear();
  await session.signIn(101);
  session.store.dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload: 'en' });
  app.reset();
});

const open = (params = {}) =>
  render(<BookingFilter onFinish={finish} {...params} />, session.store);
const press = (name: string | RegExp, role: 'button' | 'checkbox' = 'button') =>
  fireEvent.press(screen.getByRole(role, { name }));
const stored = () => session.store.getState().user.bookingViewPreference;
const mine = { value: 101, label: 'My Bookings' };
const language = (id: number, name: string) => ({ id, name, language: name });
const threeLanguages = [
  language(3, 'Arabiska'),
  language(66, 'Somaliska'),
  language(1, 'Albanska'),
];

test('saves the languages and types of the filter, and shows them when it opens again', async () => {
  const { unmount } = await open();
  await fireEvent.changeText(screen.getByLabelText('Enter booking number'), '5001');
  await fireEvent.changeText(screen.getByLabelText('Enter booking number'), '');
  await press(/^Select language/);
  const { type, selectionsHandler } = app.scenes.pop()!.params!.pageParam;
  expect(type).toBe('multiple');
  await act(() => selectionsHandler(threeLanguages));
  screen.getByRole('button', { name: /Arabiska, \+2/ });
  for (const name of ['Telephone', 'Conveying Service', 'Telephone', 'On-site'])
    await press(new RegExp(`${name}$`), 'checkbox');
  await press('Apply');
  expect(finish).toHaveBeenCalled();
  const filter = {
    customers: [mine],
    bookingNumber: null,
    language: threeLanguages,
    languages: threeLanguages,
    bookingTypes: ['convey', 'physical'],
  };
  expect(stored()).toEqual(filter);

  await unmount();
  await open({ initialFilter: filter });
  screen.getByRole('checkbox', { name: /On-site$/, checked: true });
  await press(/^Delete, Select language/);
  await press('Reset');
  expect(stored()).toBeNull();
  screen.getByRole('checkbox', { name: /On-site$/, checked: false });
});

test.each(['Apply', 'Reset'])(
  'keeps the list unfiltered and loaded if nothing is chosen in the filter (button "%s")',
  async (button) => {
    session.store.dispatch({ type: 'BOOKING_GET_MY_BOOKING' });
    const list = () => session.store.getState().bookings.myBookings;
    await until(() => list().meta);
    const before = list();
    await open();
    await press(button);
    expect(stored()).toBeNull();
    expect(list()).toBe(before);
  },
);

test("lists the department's colleagues in the filter even if one record is empty", async () => {
  const customers = [null, { id: 102, name: 'Mikkel' }];
  session.server.respond('/core/departments', { data: { department: { customers } } });
  await open();
  await act(() => until(() => session.requestLines('departments').length));
  await press(/^Select users/);
  await act(() => until(() => screen.queryByRole('checkbox', { name: /^Mikkel/ })));
  screen.getByRole('checkbox', { name: /^My Bookings/, checked: true });
  await press(/^All/, 'checkbox');
  await press('Done');
  await press('Apply');
  expect(stored()!.customers).toEqual([{ value: 99, label: 'All' }]);
});

test('loads the colleagues again when their list is opened after a failure', async () => {
  session.server.fail('/core/departments', 500, {}, 1);
  await open();
  await act(() => until(() => session.requestLines('departments').length));
  await press(/^Select users/);
  await screen.findByRole('checkbox', { name: /^Mikkel/ });
});

test('shows "All" in the filter if no colleague is chosen', async () => {
  await open({ initialFilter: { customers: [] } });
  screen.getByRole('button', { name: /^Select users, All/ });
});

test.each([
  ['for interpreters', 201, {}],
  ["if the department doesn't share its bookings", 103, {}],
  ['of past bookings', 101, { hideCustomerField: true }],
])('hides the choice of colleagues in the filter %s', async (_, id, params) => {
  await session.signIn(id);
  await open(params);
  expect(screen.queryByText('Select users')).toBeNull();
  expect(session.requestLines('departments')).toEqual([]);
});

test('hides the type "Video on site" in the filter if the brand doesn\'t offer it', async () => {
  jest.replaceProperty(Config, 'BOOKING_VIDEO_PHYSICAL', 'false');
  await open();
  expect(screen.getAllByRole('checkbox')).toHaveLength(6);
  jest.restoreAllMocks();
});
