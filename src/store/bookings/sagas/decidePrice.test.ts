import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import { until } from '../../testing/session';
import type { Booking } from '../records';
import { actions, takeMessage, session, scenes, state } from './testing/customer';

const dispatch = (action: any) => session.store.dispatch(action);
const idle = () => until(() => !state().loading);
const inFront = () => app.scenes.at(-1)!;

const findTranslation = (matches: (each: any) => boolean) =>
  session.server.data.bookings.find((each) => each.text_translation && matches(each))!;

/**
 * Opens a translation whose price the customer hasn't accepted yet. Returns the server's record of
 * it as `text`, and the payload for accepting or rejecting the price.
 */
const openPriced = () => {
  const kept = findTranslation((each) => each.text_translation.cost !== '0.00');
  const seen = structuredClone(kept) as unknown as Booking;
  app.scenes.push({ key: 'subBookingDetails', params: { booking: seen } });
  const decision = {
    booking_id: kept.id,
    text_translation_id: kept.text_translation!.id,
    seen,
  };
  return { text: kept.text_translation!, decision };
};
const shownText = () => inFront().params!.booking.text_translation;

test.each([
  ['accepted', actions.acceptPrice, 'being_translated', false],
  ['rejected', actions.rejectPrice, 'awaiting_price', true],
])(
  'shows the updated booking after the customer has %s the price',
  async (_what, decide, status_code, isHistory) => {
    dispatch(decide(openPriced().decision));
    await session.store.waitForAction('BOOKING_GET_MY_BOOKING');
    expect(shownText()).toMatchObject({ status_code });
    await idle();
    expect(session.store.types().includes('BOOKING_GET_BOOKING_HISTORY')).toBe(isHistory);
    expect(scenes()).toEqual(['subBookingDetails']);
  },
);

test("doesn't accept the price of a translation while its current price can't be loaded", async () => {
  session.server.fail(/GET .*\/core\/bookings\/\d+/, 500);
  const { text, decision } = openPriced();
  for (const _attempt of [1, 2]) {
    dispatch(actions.acceptPrice(decision));
    expect(await takeMessage()).toMatchObject({ notificationType: 'warning' });
  }
  expect(text.is_asking_price).toBe(true);
});

test('shows a price as accepted although its booking can’t be loaded afterwards', async () => {
  const release = session.server.hold('/accept-price');
  dispatch(actions.acceptPrice(openPriced().decision));
  await until(() => session.requestLines('/accept-price').length);
  session.server.fail(/GET .*\/core\/bookings\/\d+/, 500);
  release();
  await session.store.waitForAction('BOOKING_GET_MY_BOOKING');
  expect(shownText().is_asking_price).toBe(false);
});

test('shows a changed price of a translation before the customer can accept it', async () => {
  const { text, decision } = openPriced();
  text.cost = '9500.00';
  // Simulate details that were opened with an incomplete booking.
  inFront().params = { booking: { id: decision.booking_id, text_translation: { ...text } } };
  dispatch(actions.acceptPrice(decision));
  expect((await takeMessage()).label).toContain('9500.00');
  expect(text.is_asking_price).toBe(true);
  dispatch(actions.acceptPrice({ ...decision, seen: inFront().params!.booking }));
  await until(() => !text.is_asking_price);
});

test.each([
  ['accepted', actions.acceptPrice, actions.rejectPrice],
  ['rejected', actions.rejectPrice, actions.acceptPrice],
])('shows a warning when a colleague has already %s the price', async (...row) => {
  const [, decide, decideOtherwise] = row;
  const { decision } = openPriced();
  dispatch(decide(decision));
  await session.store.waitForAction('BOOKING_GET_MY_BOOKING');
  await idle();
  dispatch(decideOtherwise(decision));
  expect(await takeMessage()).toMatchObject({ notificationType: 'warning' });
});

test('names the booking in the error message when its price can’t be accepted', async () => {
  session.server.fail('/accept-price', 0);
  const { decision } = openPriced();
  dispatch(actions.acceptPrice(decision));
  expect(await takeMessage()).toMatchObject({
    label: get('NETWORK_ERROR'),
    bookingIds: [decision.booking_id],
  });
  expect(state().loading).toBe(false);
});
