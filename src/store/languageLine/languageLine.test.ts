import { Config } from '@/core/config';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import { sipLine } from '@/platform/testing/sip';
import { bookings } from '../bookings';
import { pickedFile } from '../testing/pickedFile';
import { until } from '../testing/session';
import { languageLine, STEPS } from '.';
import {
  dispatch,
  form,
  line,
  order,
  passSeconds,
  reject,
  SAMIRA,
  session,
} from './testing/lineSession';

jest.mock('@/platform/sip', () => jest.requireActual('@/platform/testing/sip'));

const { actions } = languageLine;
const rejectWith = (data: object) => reject(422, { message: 'Not now', data });

test('places one order when the button is tapped twice', async () => {
  const bookings = session.server.data.bookings.length;
  const ordered = order();
  dispatch(actions.startConfirmBooking({ ...form, onFinish: () => {} }));
  await ordered;
  expect(session.server.data.bookings).toHaveLength(bookings + 1);
});

const name = 'Kallelse.pdf';
const message_files = [pickedFile(name, 'application/pdf')];
const sentMessage = () => session.server.data.bookings.at(-1)!.messages;

test('sends attachments with an order', async () => {
  await order({ message_files });
  const file = { uuid: expect.any(String), extension: 'pdf', file_name: name, name };
  expect(sentMessage()).toMatchObject({ files: [file] });
});

test('places an order without its attachments when their upload fails', async () => {
  session.server.fail('/storage/signed-storage-url', 500, {});
  await order({ message_files });
  expect(sentMessage()).toBeNull();
});

test.each([
  ['at once', 0],
  ['at the next try', 1],
])(
  'waits for an interpreter if the response to the order was lost, and the order is found %s',
  async (_when, failedReads) => {
    const before = session.server.data.bookings.length;
    session.server.dropResponses('POST /api/v3/core/bookings', 1);
    session.server.fail(/GET .*\/core\/bookings\?sort=due&filter/, 0, '', failedReads);
    if (failedReads) {
      await order();
      expect(app.scenes[0].params!.label).toBe(get('NETWORK_ERROR'));
    }
    await order();
    const placed = session.server.data.bookings.slice(before).map(({ id }) => id);
    expect(placed).toEqual([line().bookingInfo?.id]);
    expect(line().step).toBe(STEPS.FINDING_INTERPRETER);
  },
);

test('keeps a message that was typed after the order whose response was lost', async () => {
  session.server.dropResponses('POST /api/v3/core/bookings', 1);
  session.server.fail(/GET .*\/core\/bookings\?sort=due&filter/, 0, '', 1);
  await order();
  app.scenes.length = 0;
  const { id } = await order({ message: 'Hej' });
  const label = get('ORDERED_WITHOUT_CHANGES', { bookingId: id });
  expect(app.scenes).toMatchObject([{ key: 'notificationModal', params: { label } }]);
  // Without a result, the order form keeps the input of the customer.
  expect(session.store.getState().bookings.createBookingResult).toBeNull();
  expect(line().step).toBe(STEPS.FINDING_INTERPRETER);
});

test('places a new order half an hour after one whose response was lost', async () => {
  session.server.dropResponses('POST /api/v3/core/bookings', 1);
  session.server.fail(/GET .*\/core\/bookings\?sort=due&filter/, 0, '', 1);
  await order();
  const earlier = session.server.data.bookings.at(-1)!;
  Object.assign(earlier, { status_id: 2, translator_id: SAMIRA });
  const { id } = await order({ time: '10:30:00' });
  expect(id).toBeGreaterThan(earlier.id);
});

test('keeps a regular order whose response was lost when an immediate one is placed', async () => {
  const { unconfirmedOrders: before } = session.store.getState().bookings;
  const unconfirmed = () => session.store.getState().bookings.unconfirmedOrders;
  session.server.dropResponses('POST /api/v3/core/bookings', 1);
  session.server.fail(/GET .*\/core\/bookings\?sort=due&filter/, 0, '', 1);
  dispatch(bookings.actions.createBooking({ ...form, is_immediate: 0 }));
  await until(() => unconfirmed() !== before && !session.store.getState().bookings.loading);
  expect(await order()).toMatchObject({ is_immediate: true });
  expect(unconfirmed()).toHaveLength(1);
});

test.each([
  ['a rejected order', reject(422, { data: { due: ['In the past'] } }), 'In the past', 1],
  ['an order rejected without reasons', rejectWith({ reasons: [], reason_keys: [] }), 'Not now', 1],
  [
    'an order rejected with null instead of reasons',
    rejectWith({ reasons: null, reason_keys: ['closed'] }),
    'Not now',
    1,
  ],
  ['a wrong field without a text', rejectWith({ due: null }), 'Not now', 1],
  ['a gateway error', reject(502, 'Bad gateway'), get('SOMETHING_WENT_WRONG'), 1],
  ['a rejected lock for the partner', reject(409, { message: 'Line closed' }), 'Line closed', 3],
  [
    'a denied permission to call',
    () => dispatch(actions.setCallPermission(['granted', 'denied'] as never)),
    get('ACCESS_READ_PHONE_STATE'),
    3,
  ],
  [
    'a wait in a brand without a phone line',
    () => {
      delete Config.SIP_SOCKET_PATH;
      dispatch(actions.setCallPermission(false));
    },
    get('EMERGENCY_SUCCESS_MESSAGE'),
    3,
  ],
])(
  'shows a message after %s, and closes the call overlay on OK',
  async (_what, arrange, label, step) => {
    if (step === 1) arrange();
    await order();
    if (step === 3) arrange();
    passSeconds(182);
    await until(() => app.scenes.length);
    expect(line()).toMatchObject({ isOpenModal: true, step });
    const [{ key, params }] = app.scenes;
    expect([key, params!.notificationType, params!.label]).toEqual([
      'notificationModal',
      'warning',
      label,
    ]);

    params!.renderButtons().at(-1).onPress();
    expect(line()).toMatchObject({ isOpenModal: false, step: 1, bookingInfo: null });
    expect(app.scenes).toEqual([]);
    expect(sipLine.called).toEqual([]);
  },
);

test('keeps the call overlay of a new order open when an older message is closed', async () => {
  reject(422, { message: 'Not now' })();
  await order();
  await until(() => app.scenes.length);
  const { onClosed } = app.scenes[0].params!;
  onClosed();
  expect(line().isOpenModal).toBe(false);
  dispatch(actions.setOpen(true));
  onClosed();
  expect(line().isOpenModal).toBe(true);
});
