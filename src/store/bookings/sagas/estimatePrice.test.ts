/*
 * Runs the customer's word count and translation price requests through the store against a
 * simulated server. Results come back through callbacks, so the tests dispatch an action, wait for
 * the loading flag to drop or a message to appear, and then inspect the callback. Failures are set
 * up on the server before the dispatch they should hit.
 */
import { get } from '@/i18n';
import { until } from '../../testing/session';
import { actions, takeMessage, session, createFile, state } from './testing/customer';

const dispatch = (action: any) => session.store.dispatch(action);
const idle = () => until(() => !state().loading);

const count = (name: string, is_eligible_for_word_count: boolean, callback: () => void) =>
  dispatch(
    actions.getWordCount({
      message_files: [createFile(name)],
      is_eligible_for_word_count,
      callback,
    }),
  );

test('uploads a document, and counts its words only if the caller requests it', async () => {
  const callback = jest.fn();
  count('a.txt', true, callback);
  count('b.txt', false, callback);
  await idle();
  const document = (name: string) => expect.objectContaining({ name, extension: 'txt' });
  expect(callback).toHaveBeenCalledTimes(2);
  expect(callback).toHaveBeenCalledWith(
    [{ countedFiles: [{ wordsNumber: 6 }] }],
    document('a.txt'),
  );
  // Without a count the saga passes a plain 0 instead of a list, but it still uploads the document
  // and hands it over.
  expect(callback).toHaveBeenCalledWith(0, document('b.txt'));
});

test.each([
  ['with', true],
  ['without', false],
])('reports the failed upload of a document %s a word count', async (_with, isCounted) => {
  session.server.fail('PUT /storage', 403);
  const callback = jest.fn();
  count('a.txt', isCounted, callback);
  expect((await takeMessage()).label).toBe(get('NETWORK_ERROR'));
  expect([state().loading, callback.mock.calls]).toEqual([false, []]);
});

test('returns the prices of a translation only if every language has one', async () => {
  const question = {
    from_language_id: 72,
    total_words: 120,
    customer_deadline: '2030-01-01 12:00:00',
    is_stamped: 0,
    hours_by_translator: 0,
  } as const;
  const data = [3, 15].map((id) => ({ ...question, to_language_id: id, language: { id } }));
  const callback = jest.fn();
  dispatch(actions.getTextBookingInvoicePreview({ data, callback }));
  await idle();
  const cost_estimation = expect.objectContaining({ total_price: 228 });
  expect(callback).toHaveBeenCalledWith([3, 15].map((id) => ({ id, cost_estimation })));

  session.server.fail('invoice-preview', 500, {}, 1);
  dispatch(actions.getTextBookingInvoicePreview({ data, callback }));
  // The flag is already up when dispatch returns. Otherwise idle could resolve before the request
  // had begun, and the next check would prove nothing.
  expect(state().loading).toBe(true);
  await idle();
  // Still the one call from the successful request: a failed preview must not deliver a partial
  // list.
  expect(callback).toHaveBeenCalledTimes(1);
});
