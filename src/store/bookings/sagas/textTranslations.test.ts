/*
 * Follows text translations from the decision about their price to the submitted files, along with
 * word counts and price previews. The tests dispatch actions against a test server and compare
 * three things: the scene in front, the actions and state of the store, and the server's record.
 * `openPriced` prepares a customer's decision, while `submit` switches to the interpreter and
 * sends files. Where a saga ends without a message, the tests wait with `idle` or for an action
 * instead.
 */
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import { until } from '../../testing/session';
import type { Booking } from '../records';
import { actions, takeMessage, session, createFile, scenes, state } from './testing/customer';

const dispatch = (action: any) => session.store.dispatch(action);
const idle = () => until(() => !state().loading);
const inFront = () => app.scenes.at(-1)!;

/** The first translation on the server for which `matches` returns true. */
const findTranslation = (matches: (each: any) => boolean) =>
  session.server.data.bookings.find((each) => each.text_translation && matches(each))!;

/**
 * Opens a translation whose price the customer hasn't accepted yet. `text` is the server's record.
 */
const openPriced = () => {
  // Costs are strings with two decimals, so the comparison is with "0.00" and not with the number
  // 0.
  const kept = findTranslation((each) => each.text_translation.cost !== '0.00');
  // A deep copy keeps the price that the customer saw. With a shallow one, changing `text.cost`
  // would change `seen` too, and the saga would find no difference.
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
])('shows a price as %s in the details', async (_what, decide, status_code, isHistory) => {
  dispatch(decide(openPriced().decision));
  await session.store.waitForAction('BOOKING_GET_MY_BOOKING');
  expect(shownText()).toMatchObject({ status_code });
  // A rejection asks for the past bookings only after the decision is done, so wait before
  // checking whether that action was dispatched.
  await idle();
  expect(session.store.types().includes('BOOKING_GET_BOOKING_HISTORY')).toBe(isHistory);
  expect(scenes()).toEqual(['subBookingDetails']);
});

test('doesn’t accept a price while the current one can’t be loaded', async () => {
  // The saga compares the current booking with `seen` before it sends the decision. If that read
  // fails, the decision must not be sent, so the server still asks for the price.
  session.server.fail(/GET .*\/core\/bookings\/\d+/, 500);
  const { text, decision } = openPriced();
  dispatch(actions.acceptPrice(decision));
  expect(await takeMessage()).toMatchObject({ notificationType: 'warning' });
  expect(text.is_asking_price).toBe(true);
});

test('shows a price as accepted although its booking can’t be loaded afterwards', async () => {
  const release = session.server.hold('/accept-price');
  dispatch(actions.acceptPrice(openPriced().decision));
  // The request is sent after the booking was compared, so that first read has succeeded by now.
  // Only the reads after the decision are meant to fail.
  await until(() => session.requestLines('/accept-price').length);
  session.server.fail(/GET .*\/core\/bookings\/\d+/, 500);
  release();
  await session.store.waitForAction('BOOKING_GET_MY_BOOKING');
  // Without a reloaded booking, the details show `seen` with its price marked as decided.
  expect(shownText().is_asking_price).toBe(false);
});

test('shows the new price before the customer can accept it', async () => {
  const { text, decision } = openPriced();
  // Changes the server's record alone: `seen` still holds the old cost.
  text.cost = '9500.00';
  // Simulate details that were opened with an incomplete booking.
  inFront().params = { booking: { id: decision.booking_id, text_translation: { ...text } } };
  // The decision is based on the old price, so the saga stops with a message that contains the new
  // one.
  dispatch(actions.acceptPrice(decision));
  expect((await takeMessage()).label).toContain('9500.00');
  expect(text.is_asking_price).toBe(true);
  // This time `seen` is the booking that the details show, with a cost of 9500.00. It matches the
  // server, so the price is accepted.
  dispatch(actions.acceptPrice({ ...decision, seen: inFront().params!.booking }));
  await until(() => !text.is_asking_price);
});

test.each([
  ['accepted', actions.acceptPrice, actions.rejectPrice],
  ['rejected', actions.rejectPrice, actions.acceptPrice],
])('shows a warning when a colleague has already %s the price', async (...row) => {
  const [, decide, decideOtherwise] = row;
  const { decision } = openPriced();
  // The first decision plays the part of the colleague's. The second one below reuses the same
  // `decision`, whose `seen` is outdated by then.
  dispatch(decide(decision));
  await session.store.waitForAction('BOOKING_GET_MY_BOOKING');
  await idle();
  dispatch(decideOtherwise(decision));
  expect(await takeMessage()).toMatchObject({ notificationType: 'warning' });
});

test('shows an error when a price can’t be accepted', async () => {
  session.server.fail('/accept-price', 0);
  dispatch(actions.acceptPrice(openPriced().decision));
  expect((await takeMessage()).label).toBe(get('NETWORK_ERROR'));
  expect(state().loading).toBe(false);
});

const submit = async (files: any[], status = 2) => {
  // The imported setup has signed in the customer. Files are submitted by the interpreter, who has
  // the id 201.
  await session.signIn(201);
  const kept = findTranslation((each) => each.translator_id === 201 && each.status_id === status);
  // Copies the top level only: `text_translation` is still the server's object.
  const booking = { ...kept } as unknown as Booking;
  app.scenes.push({ key: 'subBookingDetails', params: { booking } });
  app.scenes.push({ key: 'submitTextTranslation', params: { booking } });
  const submission = {
    id: kept.text_translation!.id,
    booking,
    uploaded_by: 201,
    submission_type: 'submited_for_review',
    hours_by_translator: 1,
    words_amount: 120,
    files,
    translated_text: '',
  } as const;
  dispatch(actions.submitFiles(submission));
  return kept;
};

test.each([
  ['Brev.txt', { fileName: 'Brev.txt', name: 'x' }],
  ['translatedFile', { name: '' }],
])('names all translated files "%s" when the first one is %j', async (name, named) => {
  // The name is taken from `fileName`, then `name`, then `file_name`. In the first row, "Brev.txt"
  // therefore wins over "x". In the second, the empty string is skipped and the fixed name
  // remains.
  const kept = await submit([
    { ...createFile('a.txt'), ...named },
    createFile('b.pdf', 'application/pdf'),
  ]);
  expect(await takeMessage()).toMatchObject({ notificationType: 'success', bookingIds: [kept.id] });
  expect(scenes()).toEqual(['subBookingDetails']);
  expect(inFront().params!.booking.text_translation.status_code).toBe('in_review');
  // The files share one name, but each keeps the extension of its own file.
  expect(kept.text_translation!.files.slice(-2)).toMatchObject([
    { name, extension: 'txt' },
    { name, extension: 'pdf' },
  ]);
});

test('keeps the form open, and names the booking, when a file can’t be uploaded', async () => {
  // The upload comes before the submission, so a failure here means that no submission is sent and
  // the form must stay open for another try.
  session.server.fail('PUT /storage', 403);
  const { id } = await submit([createFile('a.txt')]);
  expect(await takeMessage()).toMatchObject({ label: get('NETWORK_ERROR'), bookingIds: [id] });
  expect([state().loading, scenes().at(-1)]).toEqual([false, 'submitTextTranslation']);
});

test.each([
  ['was opened again from a reloaded list', []],
  ['is covered by another screen', ['thread']],
])('closes the form after submitting, even if the form %s', async (_what, over) => {
  const release = session.server.hold('/translated-file');
  const kept = await submit([createFile('a.txt')]);
  // Wait for the request before changing the scenes, so that the change happens during the
  // submission and not before it.
  await until(() => session.requests('/translated-file').length);
  inFront().params = { booking: { ...kept } };
  // With "thread" on top, the form is in the middle of the stack. It has to be removed from there
  // without closing the scene above it.
  app.scenes.push(...over.map((key) => ({ key })));
  release();
  expect(await takeMessage()).toMatchObject({ notificationType: 'success' });
  expect(scenes()).toEqual(['subBookingDetails', ...over]);
});

test('reports success when only the response was lost', async () => {
  // The server handles the request, but the app gets no answer. It then finds the uploaded file in
  // the booking and treats the submission as done.
  session.server.dropResponses('/translated-file', 1);
  const kept = await submit([createFile('a.txt')]);
  expect(await takeMessage()).toMatchObject({ notificationType: 'success' });
  expect([kept.text_translation!.status_code, scenes()]).toEqual([
    'in_review',
    ['subBookingDetails'],
  ]);
});

test('updates the list of past bookings after a translation was submitted again', async () => {
  // Status 4 is a completed booking, the case in which the saga reloads the past bookings.
  const kept = await submit([createFile('a.txt')], 4);
  const listed = () => state().historyBookings.data?.bookings.find(({ id }: any) => id === kept.id);
  await until(() => listed()?.text_translation?.translator_resubmit_attempt === 1);
});

test('asks the interpreter to submit a completed translation again', async () => {
  const { text_translation } = findTranslation((each) => each.status_id === 4);
  dispatch(actions.requestResubmitFiles(text_translation!.id));
  expect(await takeMessage()).toMatchObject({ notificationType: 'success' });
  expect(session.requests('/request-resubmit-file')).toHaveLength(1);
  // No translation has this id, so the request fails with a warning and the spinner stops.
  dispatch(actions.requestResubmitFiles(999_999));
  expect(await takeMessage()).toMatchObject({ notificationType: 'warning' });
  expect(state().loading).toBe(false);
});

const count = (name: string, is_eligible_for_word_count: boolean, callback: () => void) =>
  dispatch(
    actions.getWordCount({
      message_files: [createFile(name)],
      is_eligible_for_word_count,
      callback,
    }),
  );

test('uploads documents, and counts their words only on request', async () => {
  const callback = jest.fn();
  count('a.txt', true, callback);
  // Starts while the first count is still running. Both have to finish, which gives two calls of
  // `callback`.
  count('b.txt', false, callback);
  await idle();
  const document = (name: string) => expect.objectContaining({ name, extension: 'txt' });
  expect(callback).toHaveBeenCalledTimes(2);
  // The text that `createFile` writes has six words.
  expect(callback).toHaveBeenCalledWith(
    [{ countedFiles: [{ wordsNumber: 6 }] }],
    document('a.txt'),
  );
  // Without a request for a count, the first argument is 0, but the document is still uploaded and
  // returned.
  expect(callback).toHaveBeenCalledWith(0, document('b.txt'));
});

test.each([true, false])(
  'doesn’t return a document that can’t be uploaded (with a word count: %s)',
  async (isCounted) => {
    session.server.fail('PUT /storage', 403);
    const callback = jest.fn();
    count('a.txt', isCounted, callback);
    expect((await takeMessage()).label).toBe(get('NETWORK_ERROR'));
    expect([state().loading, callback.mock.calls]).toEqual([false, []]);
  },
);

test('returns the prices for all languages, or none if one fails', async () => {
  const question = {
    from_language_id: 72,
    total_words: 120,
    customer_deadline: '2030-01-01 12:00:00',
    is_stamped: 0,
    hours_by_translator: 0,
  } as const;
  // Two questions that differ in the target language. The result pairs each language's id with its
  // price, in the same order: first 3, then 15.
  const data = [3, 15].map((id) => ({ ...question, to_language_id: id, language: { id } }));
  const callback = jest.fn();
  dispatch(actions.getTextBookingInvoicePreview({ data, callback }));
  await idle();
  const cost_estimation = expect.objectContaining({ total_price: 228 });
  expect(callback).toHaveBeenCalledWith([3, 15].map((id) => ({ id, cost_estimation })));

  // One failing request out of two is enough to lose the whole preview.
  session.server.fail('invoice-preview', 500, {}, 1);
  dispatch(actions.getTextBookingInvoicePreview({ data, callback }));
  // Shows that the request has started. Otherwise, `idle` could return at once and the last check
  // would prove nothing.
  expect(state().loading).toBe(true);
  await idle();
  // This is still the call from the first preview.
  expect(callback).toHaveBeenCalledTimes(1);
});
