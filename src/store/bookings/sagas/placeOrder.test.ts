import { app, navigator } from '@/core/testing/app';
import { get } from '@/i18n';
import { until } from '../../testing/session';
import {
  actions,
  countNew,
  createFile,
  createRequest,
  latestBookings,
  open,
  order,
  press,
  scenes,
  session,
  state,
  takeMessage,
  ways,
} from './testing/customer';

const { createBooking, createMultipleBooking } = actions;
const dispatch = (action: any) => session.store.dispatch(action);

const onFinish = jest.fn();
beforeEach(() => {
  onFinish.mockClear();
  open('dashboard', 'bookingConfirmation');
});

test.each(ways)(
  'places %s once after a double tap, and shows it',
  async (_what, nextScene, send) => {
    const added = countNew();
    const message_files = [createFile('letter.txt')];
    for (const _tap of [1, 2]) dispatch(send({ ...order({ message_files }), onFinish }));
    expect(state().loading).toBe(true);
    expect(await takeMessage()).toMatchObject({ notificationType: 'success' });
    expect([added(), state().loading, scenes()]).toEqual([1, false, ['dashboard', nextScene]]);
    expect(onFinish).toHaveBeenCalledTimes(1);
    expect(session.store.types()).toContain('BOOKING_GET_MY_BOOKING');
    expect(latestBookings()[0].messages).toMatchObject({ files: [{ extension: 'txt' }] });
  },
);

test('clears a list filter that would hide the booking that was just ordered', async () => {
  dispatch({ type: 'USER_SET_BOOKING_USER_VIEW_PREFERENCE', payload: { bookingTypes: ['video'] } });
  dispatch(createMultipleBooking({ bookings: [order()] }));
  await session.store.waitForAction('CALENDAR_SET_MYBOOKINGS_TO_CALENDAR');
  expect(state().myBookings.normal.map(({ id }) => id)).toContain(latestBookings()[0].id);
});

const requests: [string, string | RegExp, number][] = [
  ['the request for an upload URL', '/storage/signed-storage-url', 0],
  ['the upload', 'PUT /storage', 403],
  ['the order', createRequest, 0],
];

test.each(
  ways.flatMap(([what, _scene, send]) =>
    requests.map(([request, path, status]) => [what, request, send, path, status] as const),
  ),
)(
  'keeps the form of %s open if %s fails, and can send it again',
  async (_what, _request, send, path, status) => {
    const added = countNew();
    session.server.fail(path, status, '', 1);
    const action = send({ ...order({ message_files: [createFile('letter.txt')] }), onFinish });
    dispatch(action);
    expect(await takeMessage()).toMatchObject({
      notificationType: 'warning',
      label: get('NETWORK_ERROR'),
    });
    expect([added(), state().loading]).toEqual([0, false]);
    expect(scenes()).toEqual(['dashboard', 'bookingConfirmation']);
    expect(onFinish).toHaveBeenCalledTimes(1);

    dispatch(action);
    expect(await takeMessage()).toMatchObject({ notificationType: 'success' });
    expect(added()).toBe(1);
  },
);

test.each(ways)('shows a warning if the response to %s is empty', async (...road) => {
  const [, , send] = road;
  session.server.respond(createRequest, {}, 1);
  dispatch(send(order()));
  expect((await takeMessage()).notificationType).toBe('warning');
});

test('leaves the confirmation of the next order open when an earlier order was placed', async () => {
  const [first, second] = [order(), order({ from_language_id: 15 })];
  const confirm = (booking: object) =>
    void (app.scenes[1] = { key: 'bookingConfirmation', params: { booking } });
  const release = session.server.hold(/POST .*\/core\/bookings$/);
  confirm(first);
  dispatch(createBooking(first));
  confirm(second);
  release();
  expect((await takeMessage()).notificationType).toBe('success');
  expect(scenes()).toEqual(['dashboard', 'bookingConfirmation']);
});

test.each(ways)('shows an error for each wrong field of %s', async (_what, _next, send) => {
  dispatch(
    send({
      ...order({
        from_language_id: 9999,
        notification_types: [{ type: 'email', recipient: 'karin' }],
      }),
      onFinish,
    }),
  );
  const { label } = await takeMessage();
  expect(label.split('\n')).toEqual([
    'The language is unknown.',
    'Vänligen ange en giltig mailadress.',
  ]);
  expect([state().loading, onFinish.mock.calls.length]).toEqual([false, 1]);
  expect(state().unconfirmedOrders).toEqual([]);
});

const details = /GET .*\/core\/bookings\/\d+/;

test.each(
  ways.flatMap(([what, , send]) => [
    [what, 'can’t be loaded', send, () => session.server.fail(details, 500)] as const,
    [what, 'load too slowly', send, () => session.server.hold(details)] as const,
  ]),
)(
  'places %s, and opens the list of bookings if the details %s',
  async (_what, _how, send, cause) => {
    cause();
    dispatch(send(order()));
    expect(await takeMessage()).toMatchObject({ notificationType: 'success' });
    expect(scenes()).toEqual(['dashboard', 'customerMyBooking']);
  },
);

describe('a translation into three languages', () => {
  const text = (changes = {}) => ({
    ...order({ type: 'text_translation', additional_text: 'Hej' }),
    toLanguages: [{ id: 72 }, { id: 15 }, { id: 40 }],
    ...changes,
  });
  const ids = (count: number) =>
    latestBookings(count)
      .map(({ id }) => id)
      .join(', ');
  const languages = () =>
    latestBookings(3)
      .map((booking) => booking.to_language_id)
      .sort();
  const failOne = (status = 422) =>
    session.server.fail(
      createRequest,
      status,
      status === 422 ? { message: 'Come back later' } : { data: {} },
      1,
    );

  test('orders express delivery only for languages whose price has an express fee', async () => {
    const toLanguages = [0, 100].map((express_fee, index) => ({
      id: [72, 15][index],
      cost_estimation: { express_fee } as never,
    }));
    dispatch(createBooking(text({ is_express: 1, toLanguages })));
    await takeMessage();
    const express = latestBookings(2).map((booking) => [
      booking.to_language_id,
      Number(booking.text_translation!.is_express),
    ]);
    expect(Object.fromEntries(express)).toEqual({ 72: 0, 15: 1 });
  });

  test.each([
    ['is rejected', 422],
    ['gets no response', 0],
    ['gets an empty response', 200],
  ])('orders a translation again only for the language whose order %s', async (_what, status) => {
    const added = countNew();
    failOne(status);
    const action = createBooking({ ...text(), onFinish });
    dispatch(action);
    const { notificationType, label } = await takeMessage();
    expect([notificationType, added(), scenes().at(-1)]).toEqual([
      'warning',
      2,
      'bookingConfirmation',
    ]);
    expect(label).toContain(ids(2));
    const reason = { 422: 'Come back later', 0: get('NETWORK_ERROR') }[status];
    expect(label.split('\n')[1]).toBe(`Language Missing: ${reason ?? get('SOMETHING_WENT_WRONG')}`);

    dispatch(action);
    expect((await takeMessage()).label).toContain(`${get('BOOKING_ID')}: ${ids(3)}`);
    expect(languages()).toEqual([15, 40, 72]);
    expect([added(), scenes(), state().unconfirmedOrders]).toEqual([
      3,
      ['dashboard', 'customerMyBooking'],
      [],
    ]);
    expect(onFinish).toHaveBeenCalledTimes(2);
  });

  test('doesn’t order the accepted languages again after a failed upload', async () => {
    const added = countNew();
    const action = createBooking(text({ message_files: [createFile('letter.txt')] }));
    failOne();
    dispatch(action);
    await takeMessage();
    session.server.fail('PUT /storage', 500, '', 1);
    dispatch(action);
    expect([(await takeMessage()).notificationType, added()]).toEqual(['warning', 2]);
    dispatch(action);
    expect((await takeMessage()).notificationType).toBe('success');
    expect([added(), languages()]).toEqual([3, [15, 40, 72]]);
  });

  test('asks before it orders a changed translation again for languages already ordered', async () => {
    const added = countNew();
    failOne();
    dispatch(createBooking(text()));
    await takeMessage();
    dispatch(createBooking({ ...text({ reference: '4B' }), onFinish }));
    await until(() => scenes().at(-1) === 'notificationModal');
    press(get('NO'));
    await takeMessage();
    expect([added(), languages()]).toEqual([3, [15, 40, 72]]);
  });
});

test('places two orders in a row', async () => {
  const added = countNew();
  for (const time of ['10:15:00', '13:00:00']) dispatch(createBooking(order({ time })));
  await takeMessage();
  await takeMessage();
  expect(added()).toBe(2);
});

test('shows the details of a new immediate booking, and waits for an interpreter', async () => {
  session.server.hold(details);
  dispatch(createBooking(order({ is_immediate: 1 })));
  const { label } = await takeMessage();
  expect(scenes()).toEqual(['dashboard', 'bookingCounter']);
  const [{ id, due }] = latestBookings();
  const start = due.replace(' ', ' at ');
  expect(label.split('\n')).toEqual([
    `Booking id: ${id}`,
    'Select language: Arabic',
    'Date and time:',
    start,
    '',
    get('EMERGENCY_BOOKING_DETAIL_NOTIFICATION_PLACEHOLDER'),
  ]);
});

test('shows only the message about the new booking if the user has left the form', async () => {
  dispatch(createBooking(order()));
  open('subProfile');
  await takeMessage();
  expect(scenes().at(-1)).toBe('subProfile');
});

test('closes all screens of copying a booking after the copy was ordered', async () => {
  app.scenes.length = 0;
  open('subHistoricBooking', 'subBookingClone', 'createBookingFromClone', 'bookingConfirmation');
  dispatch(createBooking(order()));
  await takeMessage();
  expect(scenes()).toEqual(['subHistoricBooking', 'bookingDetails']);
});

test('opens the new booking only after the user has read an unrelated message', async () => {
  const release = session.server.hold(/POST .*\/core\/bookings$/);
  dispatch(createBooking(order()));
  app.scenes.push({ key: 'notificationModal', params: { label: 'Cancelled' } });
  release();
  await session.store.waitForAction('BOOKING_SET_CREATE_BOOKING_RESULT');
  const labels = () => app.scenes.map(({ key, params }) => params?.label ?? key);
  await until(() => labels().length === 4);
  expect((await takeMessage()).notificationType).toBe('success');
  expect(labels()).toEqual(['dashboard', 'bookingConfirmation', 'Cancelled']);
  app.scenes.pop();
  await until(() => scenes().at(-1) === 'bookingDetails');
});

test('shows a translated error if the ordered time is in the past', async () => {
  dispatch(createBooking(order({ date: '2020-01-01' })));
  expect((await takeMessage()).label).toBe(get('CANT_CREATE_BOOKING_IN_PAST'));
});

test('closes the message about a failed order when the order succeeds after all', async () => {
  const release = session.server.hold(/POST .*\/core\/bookings$/);
  dispatch(createBooking(order()));
  const params = { label: get('NETWORK_ERROR'), sceneId: navigator.sceneId() };
  app.scenes.push({ key: 'notificationModal', params });
  release();
  await until(() => scenes().includes('bookingDetails'));
  expect(scenes()).toEqual(['dashboard', 'bookingDetails']);
});

test.each([
  ['the signed-in customer', { to_languages: [72, '15'] }, 1101],
  ['another customer', { toLanguages: [{ id: '72' }, { id: 15 }], customer_id: 102 }, 102],
])(
  'saves the languages and %s when the customer only asks for a price',
  async (_who, changes, customer_id) => {
    dispatch(actions.storeBookingAttempt(order(changes)));
    await until(() => session.server.data.forms.length);
    expect(session.server.data.forms[0]).toMatchObject({
      body: { from_language_id: 3, to_language_ids: [72, 15], customer_id },
    });
  },
);
