import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import { until } from '../../testing/session';
import type { OrderForm } from '../forms';
import {
  actions,
  countNew,
  kept,
  message,
  open,
  order,
  phone,
  picked,
  press,
  scenes,
  state,
} from './testing/customer';

const { createBooking, createMultipleBooking, createRecurringBooking } = actions;
const dispatch = (action: any) => phone.store.dispatch(action);

const date = order().date!;
const days = { start_on_date: date, end_on_date: date, recurring_dates: [date] };
const series = { repeat_frequency: 'daily', ...days };
const spoken = { type: 'convey', convey: { message: 'Hej', phone: '0701234567' } } as const;
const written = { type: 'text_translation', additional_text: 'Hej' } as const;

/** Each way to order, and where it leads. */
const roads: [string, string, (form: OrderForm) => unknown][] = [
  ['a booking', 'bookingDetails', (form) => createBooking(form)],
  [
    'a colleague’s',
    'customerMyBooking',
    (form) => createBooking({ ...form, customer_id: 102 }, true),
  ],
  ['a series', 'customerMyBooking', (form) => createRecurringBooking({ ...form, ...series })],
  [
    'several',
    'customerMyBooking',
    ({ onFinish, ...form }) => createMultipleBooking({ bookings: [form], onFinish }),
  ],
  ['a message', 'bookingDetails', (form) => createBooking({ ...form, ...spoken })],
  [
    'a translation',
    'bookingDetails',
    (form) => createBooking({ ...form, ...written, toLanguages: [{ id: 72 }] }),
  ],
];

const onFinish = jest.fn();
beforeEach(() => {
  onFinish.mockClear();
  open('dashboard', 'bookingConfirmation');
});

test.each(roads)(
  '%s is ordered once by a double tap, shown and told',
  async (_what, next, send) => {
    const added = countNew();
    const message_files = [picked('letter.txt')];
    for (const _tap of [1, 2]) dispatch(send({ ...order({ message_files }), onFinish }));
    expect(state().loading).toBe(true);
    expect(await message()).toMatchObject({ notificationType: 'success' });
    expect([added(), state().loading, scenes()]).toEqual([1, false, ['dashboard', next]]);
    expect(onFinish).toHaveBeenCalledTimes(1);
    expect(phone.store.types()).toContain('BOOKING_GET_MY_BOOKING');
    expect(kept()[0].messages).toMatchObject({ files: [{ extension: 'txt' }] });
  },
);

const lost: [string, string | RegExp, number][] = [
  ['the wish to upload', '/storage/signed-storage-url', 0],
  ['the upload', 'PUT /storage', 403],
  ['the order', /POST .*\/core\/(recurring-bookings\/|bookings(\/multiple)?)$/, 0],
];

test.each(roads.flatMap((road) => lost.map((request) => [...road, ...request] as const)))(
  '%s leaves its form open and free, and says why, when the network takes %5$s',
  async (_what, _next, send, _request, path, status) => {
    const added = countNew();
    phone.agency.fail(path, status, '', 1);
    const action = send({ ...order({ message_files: [picked('letter.txt')] }), onFinish });
    dispatch(action);
    expect(await message()).toMatchObject({
      notificationType: 'warning',
      label: get('NETWORK_ERROR'),
    });
    expect([added(), state().loading]).toEqual([0, false]);
    expect(scenes()).toEqual(['dashboard', 'bookingConfirmation']);
    expect(onFinish).toHaveBeenCalledTimes(1);

    dispatch(action);
    expect(await message()).toMatchObject({ notificationType: 'success' });
    expect(added()).toBe(1);
  },
);

describe.each(roads)('%s whose answer was lost', (_what, _next, send) => {
  const sendAgain = async () => {
    const added = countNew();
    phone.agency.lose(/POST .*\/core\/(recurring-bookings\/|bookings(\/multiple)?)$/, 1);
    const action = send({ ...order(), onFinish });
    dispatch(action);
    expect((await message()).label).toBe(get('NETWORK_ERROR'));
    onFinish.mockClear();
    dispatch(action);
    await until(() => scenes().at(-1) === 'notificationModal');
    expect(app.scenes.at(-1)!.params!.label).toContain(String(kept()[0].id));
    expect([added(), state().loading, onFinish.mock.calls.length]).toEqual([1, false, 1]);
    return added;
  };

  test('is not doubled by sending it again', async () => {
    const added = await sendAgain();
    press(get('NO'));
    expect([added(), scenes()]).toEqual([1, ['dashboard', 'customerMyBooking']]);
    expect(state().createBookingResult).toMatchObject({ from_language_id: 3 });
  });

  test('is ordered once more when the customer wants both', async () => {
    const added = await sendAgain();
    press(get('YES'));
    expect((await message()).notificationType).toBe('success');
    expect(added()).toBe(2);
  });
});

test('of several whose answer was lost, those that stand aren’t ordered again beside a new one', async () => {
  const added = countNew();
  const [first, second, third] = [3, 15, 40].map((id) => order({ from_language_id: id }));
  phone.agency.lose(/POST .*\/core\/bookings\/multiple$/, 1);
  dispatch(createMultipleBooking({ bookings: [first, second] }));
  await message();
  dispatch(actions.validateBooking({ data: third }));
  await until(() => scenes().at(-1) === 'bookingConfirmation' && !state().loading);
  dispatch(createMultipleBooking({ bookings: [first, third] }));
  await until(() => scenes().at(-1) === 'notificationModal');
  press(get('NO'));
  expect((await message()).notificationType).toBe('success');
  expect(added()).toBe(3);
  expect(kept(3).map(({ from_language_id }) => from_language_id)).toEqual([3, 15, 40]);
});

test('the answer to an order leaves the confirmation of the next one open', async () => {
  const [first, second] = [order(), order({ from_language_id: 15 })];
  const confirm = (booking: object) =>
    void (app.scenes[1] = { key: 'bookingConfirmation', params: { booking } });
  const answer = phone.agency.hold(/POST .*\/core\/bookings$/);
  confirm(first);
  dispatch(createBooking(first));
  confirm(second);
  answer();
  expect((await message()).notificationType).toBe('success');
  expect(scenes()).toEqual(['dashboard', 'bookingConfirmation']);
});

test.each(roads)(
  '%s that is refused says what is wrong, field by field',
  async (_what, _next, send) => {
    dispatch(
      send({
        ...order({
          from_language_id: 9999,
          notification_types: [{ type: 'email', recipient: 'karin' }],
        }),
        onFinish,
      }),
    );
    const { label } = await message();
    expect(label.split('\n')).toEqual([
      'The language is unknown.',
      'Vänligen ange en giltig mailadress.',
    ]);
    expect([state().loading, onFinish.mock.calls.length]).toEqual([false, 1]);
  },
);

test.each(roads)('%s stays ordered when its details can’t be read', async (_what, _next, send) => {
  phone.agency.fail(/GET .*\/core\/bookings\/\d+/, 500);
  dispatch(send(order()));
  expect(await message()).toMatchObject({ notificationType: 'success' });
  expect(scenes()).toEqual(['dashboard', 'customerMyBooking']);
});

test('of a translation into three languages two are told, and why the third was refused', async () => {
  const toLanguages = [{ id: 72 }, { id: 9999 }, { id: 15 }];
  dispatch(createBooking({ ...order(), ...written, toLanguages }));
  const { notificationType, label } = await message();
  const numbers = kept(2).map(({ id }) => id);
  expect(
    kept(2)
      .map(({ to_language_id }) => to_language_id)
      .sort(),
  ).toEqual([15, 72]);
  expect(notificationType).toBe('warning');
  expect(label).toMatch(
    new RegExp(`^Booking ID: (${numbers.join(', ')}|${numbers.reverse().join(', ')})\n`),
  );
  expect(label).toContain('\nThe target language is unknown.');
  expect(scenes()).toEqual(['dashboard', 'customerMyBooking']);
});

test('two orders at once both reach their end', async () => {
  const added = countNew();
  for (const time of ['10:15:00', '13:00:00']) dispatch(createBooking(order({ time })));
  await message();
  await message();
  expect(added()).toBe(2);
});

test('a new booking is told by number, language and time, and how an immediate one goes on', async () => {
  dispatch(createBooking(order({ is_immediate: 1 })));
  const { label, voLabel } = await message();
  const [{ id, due }] = kept();
  const when = due.replace(' ', ' at ');
  expect(label.split('\n')).toEqual([
    `Booking id: ${id}`,
    'Select language: Arabic',
    'Date and time:',
    when,
    '',
    get('EMERGENCY_BOOKING_DETAIL_NOTIFICATION_PLACEHOLDER'),
  ]);
  expect(voLabel).toContain(`${[...String(id)].join(' ')}`);
});

test('whoever leaves the form meanwhile stays where they are, and is told all the same', async () => {
  dispatch(createBooking(order()));
  open('subProfile');
  await message();
  expect(scenes().at(-1)).toBe('subProfile');
});

test('a copy leads back to the list that it was made from', async () => {
  app.scenes.length = 0;
  open('subHistoricBooking', 'subBookingClone', 'createBookingFromClone', 'bookingConfirmation');
  dispatch(createBooking(order()));
  await message();
  expect(scenes()).toEqual(['subHistoricBooking', 'bookingDetails']);
});

test('an order in the past is refused in the user’s own words', async () => {
  dispatch(createBooking(order({ date: '2020-01-01' })));
  expect((await message()).label).toBe(get('CANT_CREATE_BOOKING_IN_PAST'));
});

test('a message over the form, as of an earlier try, leaves with it', async () => {
  const release = phone.agency.hold(/POST .*\/core\/bookings$/);
  dispatch(createBooking(order()));
  open('notificationModal');
  release();
  await until(() => scenes().includes('bookingDetails'));
  expect(scenes()).toEqual(['dashboard', 'bookingDetails']);
});
