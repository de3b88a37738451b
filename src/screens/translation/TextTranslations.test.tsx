import { act, fireEvent, screen } from '@testing-library/react-native';
import { writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { hasUnsentInput } from '@/components';
import { render } from '@/components/testing/render';
import { Config } from '@/core/config';
import { dayjs } from '@/core/dates';
import { app } from '@/core/testing/app';
import { get, type TextKey } from '@/i18n';
import * as alerts from '@/platform/alert';
import { mockDevice } from '@/platform/testing/mockDevice';
import type { BookingOrder } from '@/store/bookings/forms';
import type { Booking } from '@/store/bookings/records';
import '@/store/testing/fastTimers';
import { setUpSession, until } from '@/store/testing/session';
import { EditTextTranslation } from './EditTextTranslation';
import { PriceQuotationScreen } from './PriceQuotationScreen';
import { PriceQuoteView } from './PriceQuoteView';
import { pricingOf } from './pricing';
import { TextTranslations } from './TextTranslations';

const session = setUpSession();
const alert = jest.spyOn(alerts, 'showAlert').mockImplementation();
const makeLanguage = (id: number, name: string) => ({ id, name, language: name });
const [arabic, english, swedish] = [
  makeLanguage(3, 'Arabiska'),
  makeLanguage(15, 'Engelska'),
  makeLanguage(72, 'Svenska'),
];
const day = dayjs().add(9, 'days').format('YYYY-MM-DD');
/**
 * The deadline of the order: the last day of this month, which is visible when the calendar opens.
 */
const lastDay = dayjs().endOf('month').format('YYYY-MM-DD');

beforeEach(async () => {
  alert.mockClear();
  await session.signIn(101);
  session.store.dispatch({
    type: 'LANGUAGES_SET_ALL_LANGUAGES',
    payload: [arabic, english, swedish],
  });
  app.reset();
});

const press = (role: 'button' | 'radio' | 'checkbox', name: string | RegExp) =>
  fireEvent.press(screen.getAllByRole(role, { name }).at(-1)!);
const type = (key: TextKey, text: string) =>
  fireEvent.changeText(screen.getByLabelText(get(key)), text);
const waitForScene = (key: string) => act(() => until(() => app.scenes.at(-1)?.key === key));
const waitUntilIdle = () => act(() => until(() => !session.store.getState().bookings.loading));

/** Picks a document with this number of words. */
const attach = async (name: string, words: number, isWaiting = true) => {
  const uri = `${mockDevice.documents}/${name}`;
  writeFileSync(fileURLToPath(uri), 'ord '.repeat(words));
  await press('button', get('CLICK_ICON_TO_UPLOAD_DOCUMENT'));
  const { callback } = app.scenes.pop()!.params!;
  await act(() => callback({ uri, name, type: 'text/plain' }));
  if (isWaiting) await waitUntilIdle();
};

const choose = async (key: TextKey, ...languages: object[]) => {
  await press('button', new RegExp(`^${get(key)}`));
  await act(() => app.scenes.pop()!.params!.pageParam.selectionsHandler(languages));
};

/** Presses "Book", and expects this number of missing fields and no new scene. */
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
  await type('TELEPHONE', '0730001122');
  await press('button', new RegExp(`^${get('DATE')}`));
  // The name of the month is in the user's language.
  await press('button', new RegExp(dayjs(lastDay).format('[\\b]D [\\S+] YYYY')));
};

describe('TextTranslations', () => {
  const openConfirmation = async () => {
    await press('button', get('BOOK'));
    await waitForScene('bookingConfirmation');
    return app.scenes.at(-1)!.params! as { booking: BookingOrder; advanceBooking: any };
  };

  test('orders a translation of the documents that were uploaded successfully', async () => {
    await render(<TextTranslations />, session.store);
    await fillIn();
    session.server.fail('PUT /storage', 403, '', 1);
    await attach('lost.txt', 100);
    await waitForScene('notificationModal');
    app.scenes.pop();
    await expectMissing(1);

    await attach('brev.txt', 100);
    await attach('kort.txt', 5);
    screen.getByText(`100 ${get('WORDS')}`);
    const { booking, advanceBooking } = await openConfirmation();
    expect(booking).toMatchObject({
      type: 'text_translation',
      from_language_id: 72,
      toLanguages: [{ id: 3 }, { id: 15 }],
      date: lastDay,
      time: '23:59:00',
      language_pair_levels: ['certified', 'non-certified'],
      // The second document has so few words that it counts as a scan: the agency sets the price.
      is_asking_price: 1,
      text_translation_files: [
        { name: 'brev.txt', words_count: 100, key: expect.any(String), extension: 'txt' },
        { name: 'kort.txt', words_count: 0 },
      ],
    });

    await act(() => advanceBooking.clearTextTransState());
    expect(screen.queryByText(`100 ${get('WORDS')}`)).toBeNull();
    screen.getByDisplayValue('Brådskar');
    expect(screen.queryByDisplayValue('Journal')).toBeNull();
    expect(hasUnsentInput()).toBe(false);
  });

  test('orders a typed text without the documents, which stay in the form', async () => {
    await render(<TextTranslations />, session.store);
    await fillIn();
    await attach('brev.txt', 100);
    await press('radio', new RegExp(`^${get('TEXT_TO_TRANSLATE')}`));
    await type('WRITE_TEXT_TO_TRANSLATE', 'Vi ses  snart');
    const { booking, advanceBooking } = await openConfirmation();
    expect(booking).toMatchObject({
      additional_text: 'Vi ses  snart',
      additional_text_words_count: 3,
      text_translation_files: [],
      is_asking_price: 0,
    });
    await press('radio', get('UPLOAD_DOCUMENT'));
    // The order succeeds after the user has already changed the form for the next one.
    await act(() => advanceBooking.clearTextTransState());
    screen.getByText(`100 ${get('WORDS')}`);
  });

  test('allows a stamp only from certified translators, and rejects the source language as a target', async () => {
    await render(<TextTranslations />, session.store);
    await fillIn();
    await attach('brev.txt', 100);
    const stamp = get('NEED_TO_DOCUMENT_THE_DOCUMENT');
    await press('checkbox', stamp);
    expect(alert).toHaveBeenCalledTimes(1);
    await press('radio', get('CERTIFIED_TRANSLATOR'));
    await press('checkbox', stamp);
    expect(screen.getByRole('checkbox', { name: stamp })).toBeChecked();
    await press('radio', get('NO_PREFERENCE'));
    expect(screen.getByRole('checkbox', { name: stamp })).not.toBeChecked();

    await choose('TARGET_LANGUAGE', arabic, swedish);
    await press('button', get('BOOK'));
    expect(alert).toHaveBeenCalledTimes(2);
    expect(session.requestLines('validate')).toEqual([]);
  });

  test("requires a time for the deadline if the brand's settings say so", async () => {
    const before = Config.TEXT_TRANSLATION_INCLUDE_TIME_WHEN_CREATE;
    Config.TEXT_TRANSLATION_INCLUDE_TIME_WHEN_CREATE = 'true';
    await render(<TextTranslations />, session.store);
    Config.TEXT_TRANSLATION_INCLUDE_TIME_WHEN_CREATE = before;
    await fillIn();
    await attach('brev.txt', 100);
    await expectMissing(1);
  });

  type Pricing = [string, number[], boolean, object | null, string?];
  const offered = { department: { company: { municipality: { asking_price_enabled: true } } } };
  test.each<Pricing>([
    ['agency', [120, 0], true, offered],
    ['agency', [120], true, null],
    ['agency', [120], true, { department: { company: null } }],
    ['quotation', [120], true, offered],
    ['quotation', [], true, offered],
    ['bill', [120], false, offered],
    ['bill', [], false, null],
    ['bill', [], false, null, 'Kallelse till 王小明'],
    // Chinese and Thai texts have no spaces between words, so their words can't be counted.
    ['agency', [], true, offered, '请在星期一上午来医院。'],
    ['agency', [], false, null, 'กรุณามาที่โรงพยาบาลวันจันทร์'],
  ])(
    'takes the price from the %s (word counts: %j, quotation requested: %s)',
    (pricing, counts, is_auto, customer_data, additional_text = '') => {
      const order = {
        text_translation_files: counts.map((words_count) => ({ words_count })),
        additional_text,
        is_auto_price_enabled: is_auto,
      } as BookingOrder;
      expect(pricingOf(order, { customer_data } as never)).toBe(pricing);
    },
  );
});

describe('price quotation', () => {
  const order = (changes = {}): BookingOrder => ({
    type: 'text_translation',
    from_language_id: 72,
    fromLanguage: swedish,
    toLanguages: [arabic, english],
    date: day,
    time: '23:59:00',
    is_express: 0,
    is_auto_price_enabled: true,
    additional_text: 'ord '.repeat(120),
    ...changes,
  });

  test('continues the order only after the prices of all languages were loaded', async () => {
    session.server.fail('invoice-preview', 500, {}, 1);
    const callback = jest.fn();
    // A translation that is due tomorrow counts as an express delivery.
    const date = dayjs().add(1, 'day').format('YYYY-MM-DD');
    await render(
      <PriceQuotationScreen booking={order({ date })} callback={callback} />,
      session.store,
    );
    await screen.findByText(get('NETWORK_ERROR'));
    await press('button', get('ACCEPT_MOVE_NEXT'));
    expect(callback).not.toHaveBeenCalled();
    await press('button', get('REFRESH'));
    await screen.findByText('684 kr');
    // The request must not contain `is_express`: it is 0 until the estimate is known, and the
    // server would calculate too low a price.
    expect(session.requests('invoice-preview').at(-1)!.body).not.toHaveProperty('is_express');
    await press('button', get('ACCEPT_MOVE_NEXT'));
    expect(callback).toHaveBeenLastCalledWith({
      is_asking_price: 0,
      is_express: 1,
      toLanguages: [arabic, english].map((language) => ({
        ...language,
        cost_estimation: expect.objectContaining({ total_price: 342 }),
      })),
    });
    await fireEvent.press(screen.getByRole('link', { name: get('ASK_MANUAL_PRICING') }));
    expect(callback).toHaveBeenLastCalledWith(
      expect.objectContaining({ is_asking_price: 1, is_express: 0 }),
    );
    expect(session.requestLines('attempt')).toEqual([]);
  });

  test('adds up each fee, and counts the languages that it applies to', async () => {
    const fees = { text_translation_fee: 200, transaction_fee: 0.1, total_price: 300.1 };
    const first = { ...fees, express_fee: 50, verification_fee: 100, formatting_fee: 0 };
    const costs = [first, { ...fees, transaction_fee: 0.2, total_price: 200.2, express_fee: 0 }];
    const quote = {
      sourceLanguage: 'Svenska',
      targetLanguages: [arabic, english].map((language, index) => ({
        ...language,
        cost_estimation: costs[index],
      })),
      attachments: [{ name: 'Brev.pdf', words_count: 120 }],
    };
    await render(<PriceQuoteView {...quote} />, session.store);
    expect(screen.getAllByText('Svenska → Arabiska')).toHaveLength(2);
    expect(screen.getAllByText('Svenska → Engelska')).toHaveLength(1);
    for (const text of ['50 kr', `${get('VT_STAMP')} x 1`, '100 kr', '0.3 kr', '500.3 kr'])
      screen.getByText(text);
    expect(screen.queryByText(new RegExp(get('FORMATTING_FEE')))).toBeNull();

    const uncounted = [...quote.attachments, { name: 'Foto.jpg', words_count: 0 }];
    await screen.rerender(<PriceQuoteView {...quote} attachments={uncounted} showDownloadBtn />);
    screen.getByText(get('THANK_YOU_FOR_REQUESTING_PRICE_QUOTE_ESTIMATION'));
    expect(screen.queryByText(/ kr$/)).toBeNull();
  });

  test('reports an abandoned order to the agency', async () => {
    app.scenes.push({ key: 'subTextTranslations' }, { key: 'priceQuotation' });
    await render(<PriceQuotationScreen booking={order({ phone: '0730001122' })} />, session.store);
    await press('button', /back/i);
    await act(() => until(() => session.requests('attempt').length));
    expect(session.requests('attempt')[0].body).toMatchObject({
      from_language_id: 72,
      to_language_ids: [3, 15],
      phone: '0730001122',
      customer_id: 101,
    });
    expect(app.scenes.map(({ key }) => key)).toEqual(['subTextTranslations']);
  });
});

describe('EditTextTranslation', () => {
  const addOrder = (changes = {}) => {
    const { bookings, files } = session.server.data;
    const example = bookings.find(({ text_translation: text }) => text?.files.length)!;
    const [file] = example.text_translation!.files;
    const documents = [1, 2].map((id) => ({ ...file, id: 900 + id, name: `Brev ${id}.pdf` }));
    expect(files.length).toBeGreaterThan(0);
    return session.addBooking({
      type: 'text_translation',
      customer_id: 101,
      from_language_id: 72,
      to_language_id: 3,
      due: `${day} 12:00:00`,
      duration: 10,
      language_pair_levels: ['certified'],
      notification_types: [{ type: 'email', recipient: 'karin@example.com' }],
      text_translation: {
        ...example.text_translation!,
        id: 990,
        descriptions: 'Journal',
        phone: '0730001122',
        additional_text: null,
        is_confidential: true,
        files: documents,
      },
      ...changes,
    });
  };
  const open = async ({ id, type, status_id }: ReturnType<typeof addOrder>) => {
    app.scenes.push({ key: 'subCustomerMyBooking' }, { key: 'editTextTranslation' });
    await render(
      <EditTextTranslation booking={{ id, type, status_id } as Booking} />,
      session.store,
    );
    await screen.findByText(get('BOOKER_NAME'));
  };
  /** Removes a document and answers the confirmation. */
  const remove = async (name: string) => {
    await press('button', `${get('DELETE')}, ${name}`);
    await act(() => alert.mock.lastCall![2]!.at(-1)!.onPress!());
  };
  const save = async () => {
    await press('button', get('SAVE'));
    await act(() => until(() => app.scenes.at(-1)!.params?.notificationType === 'success'));
  };
  const changes = () =>
    session.requestLines().filter((request) => /^(DELETE|PUT .*core)/.test(request));
  const savePattern = /PUT .*core.bookings/;
  /** Saves, and returns the text of the message that opens. */
  const saveAndReadMessage = async () => {
    await press('button', get('SAVE'));
    await waitForScene('notificationModal');
    return app.scenes.pop()!.params!.label;
  };

  test('adds and removes documents when the form is saved, and changes nothing else', async () => {
    const booking = addOrder();
    const before = structuredClone(booking);
    await open(booking);
    expect(screen.getAllByText(`120 ${get('WORDS')}`)).toHaveLength(2);
    await remove('Brev 1.pdf');
    await attach('nytt.txt', 100);
    expect(changes()).toEqual([]);
    // A colleague adds a document meanwhile.
    const [file] = booking.text_translation!.files;
    booking.text_translation!.files.push({ ...file, id: 903, name: 'Brev 3.pdf' });
    await save();
    expect(changes()).toEqual([
      `PUT /core/bookings/${booking.id}`,
      'DELETE /core/text-translations/990/delete-file/901',
    ]);
    const { files, ...text } = booking.text_translation!;
    expect(files.map(({ name }) => name)).toEqual(['Brev 2.pdf', 'Brev 3.pdf', 'nytt.txt']);
    expect(text).toEqual({
      ...before.text_translation,
      files: undefined,
      words_amount: text.words_amount,
    });
    expect(booking).toMatchObject({ due: before.due, language_pair_levels: ['certified'] });
  });

  test("keeps the order's documents if the change is rejected", async () => {
    const booking = addOrder();
    const documents = () => booking.text_translation!.files.map(({ name }) => name);
    await open(booking);
    await attach('nytt.txt', 100);
    await remove('Brev 1.pdf');
    session.server.fail(savePattern, 422, { message: 'Not now' }, 1);
    expect(await saveAndReadMessage()).toBe('Not now');
    expect(documents()).toEqual(['Brev 1.pdf', 'Brev 2.pdf']);
    // The document is deleted, but the response is lost. This shows no error.
    session.server.dropResponses('DELETE', 1);
    await save();
    expect(documents()).toEqual(['Brev 2.pdf', 'nytt.txt']);
  });

  test('shows a warning for a failed change, although a colleague has changed the booking meanwhile', async () => {
    const booking = addOrder();
    await open(booking);
    const known = { ...booking, updated_at: '2020-01-01 10:00:00' } as unknown as Booking;
    session.store.dispatch({ type: 'SET_BOOKING_DETAILS', payload: known });
    await attach('nytt.txt', 100);
    session.server.fail(savePattern, 0, '');
    await press('button', get('SAVE'));
    // Back must not close the form while the request is running: the new document would be lost.
    await press('button', /back/i);
    await waitForScene('notificationModal');
    expect(app.scenes.at(-1)!.params!.notificationType).toBe('warning');
    expect(app.scenes.at(-2)!.key).toBe('editTextTranslation');
  });

  test("shows the server's error message even if an earlier attempt has saved the documents", async () => {
    const booking = addOrder();
    await open(booking);
    await attach('nytt.txt', 100);
    await act(() => session.sendWithLostResponse(savePattern, () => press('button', get('SAVE'))));
    await waitForScene('notificationModal');
    expect(app.scenes.pop()!.params!.label).toBe(get('NETWORK_ERROR'));
    expect(booking.text_translation!.files).toHaveLength(3);
    session.server.clearFaults();
    await fireEvent.changeText(screen.getByLabelText(get('DESCRIPTION_OF_TEXT')), 'Dom');
    session.server.fail(savePattern, 422, { message: 'Not now' }, 1);
    expect(await saveAndReadMessage()).toBe('Not now');
    await save();
    expect(booking.text_translation!.files).toHaveLength(3);
  });

  test("doesn't change the text or the submitted translation after an interpreter has accepted the order", async () => {
    const booking = addOrder({ status_id: 2, translator_id: 201 });
    Object.assign(booking.text_translation!, { additional_text: 'En journal', words_amount: 2 });
    const before = structuredClone(booking.text_translation);
    await open(booking);
    expect(screen.queryByText(get('DESCRIPTION_OF_TEXT'))).toBeNull();
    await fireEvent.changeText(screen.getByLabelText(get('REFERENCE')), '4B');
    await save();
    expect(booking).toMatchObject({ reference: '4B', text_translation: before });
  });
});
