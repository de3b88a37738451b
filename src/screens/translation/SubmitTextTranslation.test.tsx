/*
 * Drives the translation form through its labels and buttons, against a session whose server
 * records requests and can be told to fail. A booking goes onto the scene stack before the screen
 * is rendered, and the tests then read both that stack and the recorded requests to see what a
 * submission did. Leaving unmounts the screen but not the session, which is how a draft can be
 * opened a second time.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import { mockDevice } from '@/platform/testing/mockDevice';
import type { Booking } from '@/store/bookings/records';
import { setUpSession, until } from '@/store/testing/session';
import { SubmitTextTranslation } from './SubmitTextTranslation';

const session = setUpSession();
/**
 * Waiting inside act lets the state updates that arrive meanwhile reach the rendered screen before
 * the next assertion.
 */
const waitFor = (condition: () => unknown) => act(() => until(condition));
const button = (name: string) => screen.getByRole('button', { name });
const type = (label: string, text: string) =>
  fireEvent.changeText(screen.getByLabelText(label), text);
const lastScene = () => app.scenes.at(-1);

/**
 * Returns the server's own record, while the screen gets a copy with its own text_translation.
 * What the server later writes to the record therefore doesn't leak into the booking on screen.
 */
const open = async () => {
  const stored = session.server.data.bookings.find(
    ({ text_translation, translator_id }) =>
      translator_id === 201 && text_translation?.status_code === 'being_translated',
  )!;
  const booking = {
    ...stored,
    text_translation: { ...stored.text_translation },
  } as unknown as Booking;
  app.scenes.push({ key: 'submitTextTranslation', params: { booking } });
  const { unmount } = await render(<SubmitTextTranslation booking={booking} />, session.store);
  return { stored, leave: async () => (await unmount(), void app.scenes.pop()) };
};
/**
 * Pressing the icon opens a scene that carries a callback. Popping it and calling that callback
 * replaces the user's choice of a file.
 */
const attach = async (name: string) => {
  await fireEvent.press(button(get('CLICK_ICON_TO_UPLOAD_DOCUMENT')));
  const { callback } = app.scenes.pop()!.params!;
  await act(() =>
    callback({ uri: mockDevice.addFile(name, 'Hej'), name, type: 'text/plain' }, 'document'),
  );
};

test('requires a text, a document and a whole number of words to submit a translation', async () => {
  const { leave } = await open();
  const submit = () => fireEvent.press(button(get('SUBMIT')));
  const countMissing = () => screen.queryAllByText(get('STILL_MISSING')).length;
  await submit();
  // Words, document and text are missing. Empty hours don't count, since they are sent as 0.
  expect(countMissing()).toBe(3);
  await type(get('TEXT_TO_TRANSLATE'), 'Hej');
  await attach('one.txt');
  // One mark remains each time, for the words, because text and document are already there.
  // Comparing the input along with the count makes a failure show which value caused it.
  for (const words of ['0', '012', '12.0', '']) {
    await type(get('WORDS_AMOUNT'), words);
    expect([words, countMissing()]).toEqual([words, 1]);
  }
  await type(get('WORDS_AMOUNT'), '12');
  expect(countMissing()).toBe(0);
  await fireEvent.press(button(`${get('DELETE')}, ${get('ATTACHMENT')} 1`));
  await submit();
  expect(countMissing()).toBe(1);
  expect(session.requests('storage')).toEqual([]);
  await leave();
});

test('uploads no file twice when a translation is submitted again after a failed upload', async () => {
  const first = await open();
  // The record may already have files, so the end of the test compares with this count.
  const before = first.stored.text_translation!.files.length;
  await type(get('HOURS_BY_INTERPRETER'), '1,5');
  await type(get('WORDS_AMOUNT'), '1 200');
  await type(get('TEXT_TO_TRANSLATE'), 'Hej');
  await attach('one.txt');
  await attach('two.txt');
  session.server.fail('PUT /storage', 0, {}, 1);
  await fireEvent.press(button(get('SUBMIT')));
  await waitFor(() => lastScene()?.key === 'notificationModal');
  app.scenes.pop();
  await first.leave();

  const again = await open();
  expect(screen.getByDisplayValue('1,5')).toBeTruthy();
  session.server.dropResponses('/translated-file', 1);
  await fireEvent.press(button(get('SUBMIT')));
  await waitFor(() => lastScene()?.params?.notificationType === 'success');
  // Two files need two successful uploads, and one more was made to fail: three in all. A fourth
  // would mean that a stored file was sent again.
  expect(session.requestLines('PUT /storage')).toHaveLength(3);
  const [sent, ...others] = session.requests('/translated-file');
  expect([sent.body, others]).toMatchObject([
    { hours_by_translator: '1.5', words_amount: '1200' },
    [],
  ]);
  expect(again.stored.text_translation!.files).toHaveLength(before + 2);
  await again.leave();
});

test("shows the saved words and hours if the first ones were saved and can't be corrected", async () => {
  const { stored, leave } = await open();
  await type(get('HOURS_BY_INTERPRETER'), '1,5');
  await type(get('WORDS_AMOUNT'), '120');
  await type(get('TEXT_TO_TRANSLATE'), 'Hej');
  await attach('one.txt');
  const submit = () => fireEvent.press(button(get('SUBMIT')));
  const openedMessage = async () => {
    await waitFor(() => lastScene()?.key === 'notificationModal');
    return app.scenes.pop()!.params;
  };
  await act(() => session.sendWithLostResponse(/translated-file/, submit));
  expect(await openedMessage()).toMatchObject({ label: get('NETWORK_ERROR') });
  session.server.clearFaults();
  await type(get('WORDS_AMOUNT'), '1200');
  await type(get('HOURS_BY_INTERPRETER'), '15');
  await submit();
  const label = expect.stringMatching(/ 120\n.* 1\.5$/);
  expect(await openedMessage()).toMatchObject({ notificationType: 'warning', label });
  // The second submission sent no new request, and the server still has 120, not the 1200 typed
  // afterwards.
  expect([stored.text_translation!.words_amount, session.requestLines('/translated-file')]).toEqual(
    [120, [expect.any(String)]],
  );
  await leave();
});
