/*
 * Tests the translator's submit form, the document picker, the two web view screens and the
 * dictionary against a fake server and device. Scenes are only entries in `app.scenes`: a test
 * pushes the entry for the screen it renders, and plays the part of a picker by calling the
 * callback found in the entry's params. Server faults are set just before the action they should
 * hit, and the recorded requests then show what was really sent.
 */
import { writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { act, fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { EventBus } from '@/core/eventBus';
import { ApiEndpoints } from '@/core/http/endpoints';
import { FileTransferService } from '@/core/http/fileTransfer';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import * as alerts from '@/platform/alert';
import { mockDevice } from '@/platform/testing/mockDevice';
import type { Booking } from '@/store/bookings/records';
import { setUpSession, until } from '@/store/testing/session';
import { Dictionary } from './Dictionary';
import { DocumentPickerModal } from './DocumentPickerModal';
import { PhraseApp } from './PhraseApp';
import { Scribonyx } from './Scribonyx';
import { SubmitTextTranslation } from './SubmitTextTranslation';
import { WordSearchModal } from './WordSearchModal';

const session = setUpSession();
// The scene stack is shared by the tests, so entries left by one would change the counts in the
// next.
beforeEach(() => app.reset());

/**
 * Waits inside `act`, so that state updates caused by responses are rendered before the test goes
 * on.
 */
const waitFor = (condition: () => unknown) => act(() => until(condition));
const button = (name: string) => screen.getByRole('button', { name });
const type = (label: string, text: string) =>
  fireEvent.changeText(screen.getByLabelText(label), text);
const waitForText = (text: string) => waitFor(() => screen.queryByText(text));
/**
 * The query returns null while the element is missing, so it can serve as the condition. The final
 * lookup then also demands that there is exactly one match.
 */
const findByRole = async (role: 'button' | 'checkbox', name: string) => {
  await waitFor(() => screen.queryByRole(role, { name }));
  return screen.getByRole(role, { name });
};
const lastScene = () => app.scenes.at(-1);

describe('SubmitTextTranslation', () => {
  // Renders the form for a booking that translator 201 is translating. The test data must contain
  // one. `leave` unmounts the form and removes its scene, so a test can open it a second time.
  const open = async () => {
    const stored = session.server.data.bookings.find(
      ({ text_translation, translator_id }) =>
        translator_id === 201 && text_translation?.status_code === 'being_translated',
    )!;
    // The screen gets its own booking and translation objects, while `stored` remains the server's
    // record. Later checks on `stored` therefore show what the server saved.
    const booking = {
      ...stored,
      text_translation: { ...stored.text_translation },
    } as unknown as Booking;
    app.scenes.push({ key: 'submitTextTranslation', params: { booking } });
    const { unmount } = await render(<SubmitTextTranslation booking={booking} />, session.store);
    return { stored, leave: async () => (await unmount(), void app.scenes.pop()) };
  };
  // Writes a real file to the mock device, so that the upload finds content behind the address.
  const pick = (name: string) => {
    const uri = `${mockDevice.documents}/${name}`;
    writeFileSync(fileURLToPath(uri), 'Hej');
    return { uri, name, type: 'text/plain' };
  };
  // Removes the picker's scene and reports the file as the picker would, which leaves the form's
  // scene on top.
  const attach = async (name: string) => {
    await fireEvent.press(button(get('CLICK_ICON_TO_UPLOAD_DOCUMENT')));
    const { callback } = app.scenes.pop()!.params!;
    await act(() => callback(pick(name), 'document'));
  };

  test('requires a text, a document and a whole number of words', async () => {
    const { leave } = await open();
    const submit = () => fireEvent.press(button(get('SUBMIT')));
    const countMissing = () => screen.queryAllByText(get('STILL_MISSING')).length;
    await submit();
    // One message each for the text, the document and the number of words.
    expect(countMissing()).toBe(3);
    await type(get('TEXT_TO_TRANSLATE'), 'Hej');
    await attach('one.txt');
    // Zero, a leading zero, a decimal and an empty field are all refused, while the text and the
    // document are already filled in.
    for (const words of ['0', '012', '12.0', '']) {
      await type(get('WORDS_AMOUNT'), words);
      // Comparing the input along with the count makes a failure name the value that caused it.
      expect([words, countMissing()]).toEqual([words, 1]);
    }
    await type(get('WORDS_AMOUNT'), '12');
    expect(countMissing()).toBe(0);
    await fireEvent.press(button(`${get('DELETE')}, ${get('ATTACHMENT')} 1`));
    await submit();
    expect(countMissing()).toBe(1);
    // An incomplete form must not upload anything, even though a document was attached for a
    // while.
    expect(session.requests('storage')).toEqual([]);
    await leave();
  });

  test('keeps the form after a failed upload, and retries without duplicates', async () => {
    const first = await open();
    // Read before submitting, because the server's record grows with the upload.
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

    // A newly mounted form still shows the hours, so the entries outlive the screen after a
    // failure.
    const again = await open();
    expect(screen.getByDisplayValue('1,5')).toBeTruthy();
    session.server.dropResponses('/translated-file', 1);
    await fireEvent.press(button(get('SUBMIT')));
    await waitFor(() => lastScene()?.params?.notificationType === 'success');
    // Two documents and one failed attempt make three uploads: the document that was already
    // stored isn't sent again.
    expect(session.requestLines('PUT /storage')).toHaveLength(3);
    // The response to this request was dropped, yet success is reported after a single request.
    // The decimal comma arrives as a point, and the space in "1 200" is gone.
    const [sent, ...others] = session.requests('/translated-file');
    expect([sent.body, others]).toMatchObject([
      { hours_by_translator: '1.5', words_amount: '1200' },
      [],
    ]);
    expect(again.stored.text_translation!.files).toHaveLength(before + 2);
    await again.leave();
  });

  test('warns that the first number of words was saved if the user corrects it after a lost response', async () => {
    const { stored, leave } = await open();
    await type(get('WORDS_AMOUNT'), '120');
    await type(get('TEXT_TO_TRANSLATE'), 'Hej');
    await attach('one.txt');
    const submit = () => fireEvent.press(button(get('SUBMIT')));
    const openedMessage = async () => {
      await waitFor(() => lastScene()?.key === 'notificationModal');
      return app.scenes.pop()!.params;
    };
    // The server saves 120 words, but the app only sees a network error.
    await act(() => session.sendWithLostResponse(/translated-file/, submit));
    expect(await openedMessage()).toMatchObject({ label: get('NETWORK_ERROR') });
    session.server.clearFaults();
    await type(get('WORDS_AMOUNT'), '1200');
    await submit();
    // The space and the end of the line make sure that the label names 120, and not the corrected
    // 1200.
    const label = expect.stringMatching(/ 120$/);
    expect(await openedMessage()).toMatchObject({ notificationType: 'warning', label });
    // The correction changed nothing on the server, and the second submit sent no further request.
    expect([
      stored.text_translation!.words_amount,
      session.requestLines('/translated-file'),
    ]).toEqual([120, [expect.any(String)]]);
    await leave();
  });
});

test('DocumentPickerModal ignores a second tap', async () => {
  const callback = jest.fn();
  mockDevice.picks.document = { uri: 'file:///a.pdf', name: 'a.pdf', type: 'application/pdf' };
  // The form lies below the picker. If the second tap also closed a scene, the form would be gone
  // and no scene would remain.
  app.scenes.push({ key: 'submitTextTranslation' }, { key: 'documentPickerModal' });
  await render(<DocumentPickerModal callback={callback} />, session.store);
  const source = button(get('DOCUMENT'));
  await fireEvent.press(source);
  await fireEvent.press(source);
  await waitFor(() => callback.mock.calls.length);
  expect([callback.mock.calls.length, app.scenes.length]).toEqual([1, 1]);
});

test('Scribonyx accepts messages only from its own pages, and loads only HTTPS pages', async () => {
  const download = jest.spyOn(FileTransferService, 'downloadBlob').mockResolvedValue();
  const alert = jest.spyOn(alerts, 'showAlert').mockReturnValue();
  const reload = jest.fn();
  EventBus.on('refreshBookingList', reload);
  const url = `${ApiEndpoints.SCRIBONYX_URL}/go-to-booking?booking_id=1`;
  app.scenes.push({ key: 'subTranslatorMyBooking' }, { key: 'scribonyx' });
  // The trailing space checks that the address is trimmed before it is loaded.
  await render(<Scribonyx url={`${url} `} title="Scribonyx" />, session.store);
  const view = screen.getByTestId('webview');
  expect(view.props.source).toEqual({ uri: url });
  // Strings are sent as they are and other values as JSON, because the page uses both a bare
  // "goBack" and JSON objects.
  const post = (data: unknown, from = url) =>
    fireEvent(view, 'message', {
      nativeEvent: { data: typeof data === 'string' ? data : JSON.stringify(data), url: from },
    });

  // None of these three may go back: a foreign sender, an object instead of the bare word, and
  // JSON that parses to null.
  await post('goBack', 'https://elsewhere.example/');
  await post({ type: 'goBack' });
  await post('null');
  expect([app.scenes.length, reload.mock.calls.length]).toEqual([2, 0]);

  const response = { data: { data: { temporary_url: 'https://files.example/1' } } };
  // The message has two addresses. The temporary one from the response is the one to download.
  await post({ type: 'download', url: 'https://files.example/2', response, fileName: 'a.pdf' });
  expect(download.mock.calls).toEqual([['https://files.example/1', 'a.pdf']]);
  await post({ type: 'alert', message: 'Saved' });
  expect(alert).toHaveBeenCalledWith(get('APP_NAME'), 'Saved');
  // From the right page, the bare word closes the scene and reloads the booking list once.
  await post('goBack');
  expect([app.scenes.length, reload.mock.calls.length]).toEqual([1, 1]);
  // The event bus outlives the test, so the listener has to be removed by hand.
  EventBus.removeListener('refreshBookingList', reload);

  const load = (address: string) =>
    view.props.onShouldStartLoadWithRequest({ url: address, isTopFrame: true });
  expect(['https://a.example', 'http://a.example', 'file:///etc/hosts'].map(load)).toEqual([
    true,
    false,
    false,
  ]);
  // After a failure, the product's own Back button isn't visible.
  await fireEvent(view, 'error', { nativeEvent: { description: 'offline' } });
  expect(button(get('BACK'))).toBeTruthy();
});

test('PhraseApp can be reloaded after its page failed to load', async () => {
  await render(<PhraseApp />, session.store);
  const view = () => screen.queryByTestId('webview');
  expect(screen.queryByRole('button', { name: get('BACK') })).toBeNull();
  // Taken before the failure, because the web view is removed once the error is shown.
  const { onError, onLoadEnd } = view()!.props;
  await act(() => {
    // After a failure, native web views send `onError` and then `onLoadEnd`.
    onError({ nativeEvent: { description: 'offline' } });
    onLoadEnd({ nativeEvent: {} });
  });
  // The load end that follows the error must not bring the failed page back.
  expect(view()).toBeNull();
  await fireEvent.press(button(get('REFRESH')));
  expect(view()!.props.source).toEqual({ uri: `${session.server.url}phrases` });
});

describe('Dictionary', () => {
  // The returned function picks a language through the params of the top scene, so the language
  // button must be pressed first. The scene stays on the stack, so later choices need no new
  // press.
  const open = async () => {
    await render(<Dictionary />, session.store);
    return (id: number, name: string) => {
      const { pageParam } = app.scenes.at(-1)!.params!;
      return act(() => pageParam.selectionsHandler([{ id, name, language: name }]));
    };
  };
  const translate = () => fireEvent.press(button(get('TRANSLATE')));

  test('translates typed and suggested words, and says if there is no translation', async () => {
    const choose = await open();
    await fireEvent.press(screen.getByRole('button', { name: new RegExp(get('SELECT_LANGUAGE')) }));
    await choose(51, 'Polska');
    await type(get('ENTER_TEXT'), 'Läkare');
    await translate();
    await waitForText('lekarz');
    expect(screen.getByText(/^.+: Vantorels ordlista$/)).toBeTruthy();
    // This text is too short for suggestions, but "Translate" still works.
    await type(get('ENTER_TEXT'), 'lä');
    await translate();
    await waitForText(get('NO_WORD_FOUND', { language: 'Polska' }));

    await type(get('ENTER_TEXT'), 'sjuksk');
    // A language is already chosen, so pressing the suggestion translates it without the button.
    await fireEvent.press(await findByRole('button', 'sjuksköterska'));
    await waitForText('pielęgniarka');
    // Changing the language clears the old translation but doesn't start a new one, which is why
    // the button is pressed next.
    await choose(66, 'Somaliska');
    expect(screen.queryByText('pielęgniarka')).toBeNull();
    await translate();
    await waitForText(get('NO_WORD_FOUND', { language: 'Somaliska' }));
  });

  test('shows an error for an empty response, and skips invalid suggestions', async () => {
    const choose = await open();
    await fireEvent.press(screen.getByRole('button', { name: new RegExp(get('SELECT_LANGUAGE')) }));
    await choose(51, 'Polska');
    // Only the last record has a word. The typed text must still lead to that suggestion despite
    // the two invalid records.
    session.server.respond('get-words', [{ id: 1 }, null, { id: 2, word: 'läkare' }], 1);
    await type(get('ENTER_TEXT'), 'läk');
    await findByRole('button', 'läkare');
    session.server.respond('translate', '', 1);
    await translate();
    await waitForText(get('SOMETHING_WENT_WRONG'));
  });

  test('ignores suggestions that arrive after the text has changed', async () => {
    await open();
    // Holds back the answer for this text until `answer` is called, so that it arrives after the
    // one for "skola".
    const answer = session.server.hold('q=sjukhus');
    await type(get('ENTER_TEXT'), 'sjukhus');
    await type(get('ENTER_TEXT'), 'sku');
    await type(get('ENTER_TEXT'), 'skola');
    await findByRole('button', 'skola');
    answer();
    // There is no visible change to wait for, so the late answer gets a fixed time to do its harm.
    await act(() => new Promise((resolve) => setTimeout(resolve, 50)));
    await type(get('ENTER_TEXT'), 'sj');
    expect(screen.queryByRole('button', { name: 'sjukhus' })).toBeNull();
  });

  test('returns all selected words if several can be selected', async () => {
    const chosen = jest.fn();
    app.scenes.push({ key: 'dictionaryWords' });
    // Keeps the type of "multiple" from widening to any string.
    const pageParam = { type: 'multiple', selectionsHandler: chosen } as const;
    await render(<WordSearchModal pageParam={pageParam} />, session.store);
    await type('Search', 'läk');
    for (const word of ['läkare', 'läkemedel'])
      await fireEvent.press(await findByRole('checkbox', word));
    await fireEvent.press(button(get('DONE')));
    // The outer lists are the calls and their arguments: one call, whose only argument is the list
    // of both words in the order they were ticked.
    expect(chosen.mock.calls).toEqual([
      [
        [
          expect.objectContaining({ word: 'läkare' }),
          expect.objectContaining({ word: 'läkemedel' }),
        ],
      ],
    ]);
    expect(app.scenes).toEqual([]);
  });
});
