/*
 * Submits an interpreter's translated files, and requests corrected ones as a customer, by
 * dispatching actions against a test server, then checks the message, the open scenes and the
 * server's records. `submit` opens the booking's details with the form on top and returns the
 * server's own record, so a test can read there what was stored. Faults and holds are set on the
 * server before the action is dispatched. Most checks follow `takeMessage`, which waits for the
 * result and removes the message from the scenes.
 */
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import { until } from '../../testing/session';
import type { Booking } from '../records';
import { actions, takeMessage, session, createFile, scenes, state } from './testing/customer';

const dispatch = (action: any) => session.store.dispatch(action);
const inFront = () => app.scenes.at(-1)!;

const findTranslation = (matches: (each: any) => boolean) =>
  session.server.data.bookings.find((each) => each.text_translation && matches(each))!;

const submit = async (files: any[], status = 2) => {
  await session.signIn(201);
  // Status 2 is a translation that isn't completed yet. With status 4, the booking is completed,
  // and the submission is a new version.
  const kept = findTranslation((each) => each.translator_id === 201 && each.status_id === status);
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
  ['Brev.txt', 'a file name', { fileName: 'Brev.txt', name: 'x' }],
  ['translatedFile', 'no name', { name: '' }],
])('names all translated files "%s" when the first one has %s', async (name, _what, named) => {
  // The second file keeps its own name here, so the test fails if that name is used. In the second
  // row, the empty name overrides "a.txt" and counts as missing.
  const kept = await submit([
    { ...createFile('a.txt'), ...named },
    createFile('b.pdf', 'application/pdf'),
  ]);
  expect(await takeMessage()).toMatchObject({ notificationType: 'success', bookingIds: [kept.id] });
  expect(scenes()).toEqual(['subBookingDetails']);
  expect(inFront().params!.booking.text_translation.status_code).toBe('in_review');
  // The record may hold older files, so look only at the two that were added last.
  expect(kept.text_translation!.files.slice(-2)).toMatchObject([
    { name, extension: 'txt' },
    { name, extension: 'pdf' },
  ]);
});

test('keeps the translation form open and shows an error when a file can’t be uploaded', async () => {
  session.server.fail('PUT /storage', 403);
  const { id } = await submit([createFile('a.txt')]);
  expect(await takeMessage()).toMatchObject({ label: get('NETWORK_ERROR'), bookingIds: [id] });
  expect([state().loading, scenes().at(-1)]).toEqual([false, 'submitTextTranslation']);
});

test.each([
  ['was opened again from a reloaded list', []],
  ['is covered by another screen', ['thread']],
])('closes the form of a submitted translation, even if it %s', async (_what, over) => {
  // Holding the request gives the test time to change the scenes while the submission is still
  // under way.
  const release = session.server.hold('/translated-file');
  const kept = await submit([createFile('a.txt')]);
  await until(() => session.requests('/translated-file').length);
  // The form now holds another booking object, so it can't be found by comparing references.
  inFront().params = { booking: { ...kept } };
  app.scenes.push(...over.map((key) => ({ key })));
  release();
  expect(await takeMessage()).toMatchObject({ notificationType: 'success' });
  expect(scenes()).toEqual(['subBookingDetails', ...over]);
});

test('reports success when only the response to a submitted translation was lost', async () => {
  session.server.dropResponses('/translated-file', 1);
  const kept = await submit([createFile('a.txt')]);
  expect(await takeMessage()).toMatchObject({ notificationType: 'success' });
  expect([kept.text_translation!.status_code, scenes()]).toEqual([
    'in_review',
    ['subBookingDetails'],
  ]);
});

test('updates the list of past bookings after a translation was submitted again', async () => {
  const kept = await submit([createFile('a.txt')], 4);
  // Looks the booking up again on each poll, as the list is empty until the past bookings have
  // been loaded.
  const listed = () => state().historyBookings.data?.bookings.find(({ id }: any) => id === kept.id);
  await until(() => listed()?.text_translation?.translator_resubmit_attempt === 1);
});

test("sends the customer's request for a corrected translation once, even if the response is lost", async () => {
  const { id, text_translation } = findTranslation((each) => each.status_id === 4);
  // The saga takes this flag as proof that a request has arrived, so it has to be off at the
  // start.
  text_translation!.can_resubmit_file = false;
  const request = actions.requestResubmitFiles(text_translation!.id, id);
  session.server.dropResponses('/request-resubmit-file', 1);
  dispatch(request);
  expect(await takeMessage()).toMatchObject({ notificationType: 'success' });
  expect(session.requests('/request-resubmit-file')).toHaveLength(1);
  // No translation has this id, so the request fails. The spinner must stop all the same.
  dispatch(actions.requestResubmitFiles(999_999, 999_999));
  expect(await takeMessage()).toMatchObject({ notificationType: 'warning' });
  expect(state().loading).toBe(false);
});
