/*
 * Fills in the order form for text translations as a customer would, and checks what reaches the
 * confirmation scene or why the order stops before it. The helpers answer the scenes that the form
 * opens by popping them and calling their handlers. They leave the stack empty, which the check
 * for missing fields relies on. The text itself isn't part of the common input, so each test adds
 * its own document or typed text.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { hasUnsentInput } from '@/components';
import { render } from '@/components/testing/render';
import { Config } from '@/core/config';
import { dayjs } from '@/core/dates';
import { app } from '@/core/testing/app';
import { get, type TextKey } from '@/i18n';
import * as alerts from '@/platform/alert';
import type { BookingOrder } from '@/store/bookings/forms';
import {
  arabic,
  english,
  press,
  setUpCustomer,
  swedish,
  waitForScene,
} from './testing/translationSession';
import { TextTranslations } from './TextTranslations';

const session = setUpCustomer();
const alert = jest.spyOn(alerts, 'showAlert').mockImplementation();
// The spy is shared by the tests, and some of them compare its complete list of calls.
beforeEach(() => void alert.mockClear());

/** The deadline: the last day of this month, which is visible when the calendar opens. */
const lastDay = dayjs().endOf('month').format('YYYY-MM-DD');

/**
 * Takes a key instead of a label, so the text is looked up at each call and follows a change of
 * the user's language.
 */
const type = (key: TextKey, text: string) =>
  fireEvent.changeText(screen.getByLabelText(get(key)), text);
/**
 * The pattern is tied only to the start of the button's name, so whatever follows the title
 * doesn't matter. The handler takes a list, even for the single source language.
 */
const choose = async (key: TextKey, ...languages: object[]) => {
  await press('button', new RegExp(`^${get(key)}`));
  await act(() => app.scenes.pop()!.params!.pageParam.selectionsHandler(languages));
};

/**
 * The count must be at least 1, because getAllByText throws when it finds nothing. The empty stack
 * shows that the order went no further.
 */
const expectMissing = async (count: number) => {
  await press('button', get('BOOK'));
  expect(screen.getAllByText(get('STILL_MISSING'))).toHaveLength(count);
  expect(app.scenes).toEqual([]);
};

const fillIn = async () => {
  await choose('SOURCE_LANGUAGE', swedish);
  await choose('TARGET_LANGUAGE', arabic, english);
  await type('DESCRIPTION_OF_TEXT', 'Journal');
  await type('MESSAGE_FOR_INTERPRETER', 'Brådskar');
  await type('TELEPHONE', '0701740607');
  // Opens the calendar, where the next press picks the day. In a dayjs format, text in square
  // brackets is copied as it is, so a 31st gives a pattern of a word boundary, 31, any one word
  // and the year.
  await press('button', new RegExp(`^${get('DATE')}`));
  // Match any month: its name is in the user's language.
  await press('button', new RegExp(dayjs(lastDay).format('[\\b]D [\\S+] YYYY')));
};

/**
 * Leaves the confirmation on the stack and returns its params, so a test can call
 * clearTextTransState as the confirmation would.
 */
const openConfirmation = async () => {
  await press('button', get('BOOK'));
  await waitForScene('bookingConfirmation');
  return app.scenes.at(-1)!.params! as { booking: BookingOrder; advanceBooking: any };
};

test('orders a translation of the documents that were uploaded successfully', async () => {
  await render(<TextTranslations />, session.store);
  await fillIn();
  // Only the first upload is refused. That document must not count as attached, so one field is
  // still missing after the message is closed.
  session.server.fail('PUT /storage', 403, '', 1);
  await session.attach('lost.txt', 100);
  await waitForScene('notificationModal');
  app.scenes.pop();
  await expectMissing(1);

  await session.attach('brev.txt', 100);
  await session.attach('kort.txt', 5);
  screen.getByText(`100 ${get('WORDS')}`);
  const { booking, advanceBooking } = await openConfirmation();
  expect(booking).toMatchObject({
    type: 'text_translation',
    from_language_id: 72,
    toLanguages: [{ id: 3 }, { id: 15 }],
    date: lastDay,
    time: '23:59:00',
    language_pair_levels: ['certified', 'non-certified'],
    // The second document has too few words to be counted, so the customer asks the agency for a
    // price.
    is_asking_price: 1,
    text_translation_files: [
      { name: 'brev.txt', words_count: 100, key: expect.any(String), extension: 'txt' },
      { name: 'kort.txt', words_count: 0 },
    ],
  });

  // Clearing removes the documents and the description but keeps the message to the interpreter,
  // which then no longer counts as unsent input.
  await act(() => advanceBooking.clearTextTransState());
  expect(screen.queryByText(`100 ${get('WORDS')}`)).toBeNull();
  screen.getByDisplayValue('Brådskar');
  expect(screen.queryByDisplayValue('Journal')).toBeNull();
  expect(hasUnsentInput()).toBe(false);
});

test('leaves uploaded documents out of the order if the customer types the text instead', async () => {
  await render(<TextTranslations />, session.store);
  await fillIn();
  await session.attach('brev.txt', 100);
  await press('radio', new RegExp(`^${get('TEXT_TO_TRANSLATE')}`));
  // The double space must survive in the order without being counted as a word: three words, not
  // four.
  await type('WRITE_TEXT_TO_TRANSLATE', 'Vi ses  snart');
  const { booking, advanceBooking } = await openConfirmation();
  expect(booking).toMatchObject({
    additional_text: 'Vi ses  snart',
    additional_text_words_count: 3,
    text_translation_files: [],
    is_asking_price: 0,
  });
  await press('radio', get('UPLOAD_DOCUMENT'));
  // The form isn't emptied, because it has changed since the order was sent.
  await act(() => advanceBooking.clearTextTransState());
  screen.getByText(`100 ${get('WORDS')}`);
});

test('allows a stamp only if a certified translator is requested', async () => {
  await render(<TextTranslations />, session.store);
  await fillIn();
  await session.attach('brev.txt', 100);
  const stamp = get('NEED_TO_DOCUMENT_THE_DOCUMENT');
  // No certified translator is chosen yet, so this press only shows the alert. The same press
  // ticks the box once the level is certified, and changing the level again removes the tick.
  await press('checkbox', stamp);
  expect(alert).toHaveBeenCalledTimes(1);
  await press('radio', get('CERTIFIED_TRANSLATOR'));
  await press('checkbox', stamp);
  expect(screen.getByRole('checkbox', { name: stamp })).toBeChecked();
  await press('radio', get('NO_PREFERENCE'));
  expect(screen.getByRole('checkbox', { name: stamp })).not.toBeChecked();
});

test('rejects a translation into the source language, in the language of the user', async () => {
  session.store.dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload: 'sv' });
  await render(<TextTranslations />, session.store);
  await fillIn();
  await session.attach('brev.txt', 100);
  // One target equal to the source is enough to reject the order, even beside a valid one. It
  // happens before any request for validation.
  await choose('TARGET_LANGUAGE', arabic, swedish);
  await press('button', get('BOOK'));
  expect(alert.mock.calls).toEqual([[get('APP_NAME'), get('SAME_SOURCE_AND_TARGET')]]);
  expect(session.requestLines('validate')).toEqual([]);
});

test("requires a time for the deadline if the brand's settings say so", async () => {
  const before = Config.TEXT_TRANSLATION_INCLUDE_TIME_WHEN_CREATE;
  Config.TEXT_TRANSLATION_INCLUDE_TIME_WHEN_CREATE = 'true';
  await render(<TextTranslations />, session.store);
  // Restored right after the first render, so that a failure further down can't pass the setting
  // on to other tests. The form still demands the time afterwards.
  Config.TEXT_TRANSLATION_INCLUDE_TIME_WHEN_CREATE = before;
  await fillIn();
  await session.attach('brev.txt', 100);
  await expectMissing(1);
});
