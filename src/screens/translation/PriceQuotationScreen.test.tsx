import { act, fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { dayjs } from '@/core/dates';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import type { BookingOrder } from '@/store/bookings/forms';
import { until } from '@/store/testing/session';
import { PriceQuotationScreen } from './PriceQuotationScreen';
import { PriceQuoteView } from './PriceQuoteView';
import { arabic, english, press, setUpCustomer, swedish } from './testing/translationSession';

const session = setUpCustomer();

const order = (changes = {}): BookingOrder => ({
  type: 'text_translation',
  from_language_id: 72,
  fromLanguage: swedish,
  toLanguages: [arabic, english],
  date: dayjs().add(9, 'days').format('YYYY-MM-DD'),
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
  // The order's `is_express` is still 0. Sending that would make the server calculate too low a
  // price.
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

test('shows each fee of a translation as the sum over all languages', async () => {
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
  screen.getByText(get('QUOTE_AFTER_ORDER'));
  expect(screen.queryByText(/ kr$/)).toBeNull();
});

test('reports an abandoned order to the server when the customer leaves the price quotation', async () => {
  app.scenes.push({ key: 'subTextTranslations' }, { key: 'priceQuotation' });
  await render(<PriceQuotationScreen booking={order({ phone: '0701740607' })} />, session.store);
  await press('button', /back/i);
  await act(() => until(() => session.requests('attempt').length));
  expect(session.requests('attempt')[0].body).toMatchObject({
    from_language_id: 72,
    to_language_ids: [3, 15],
    phone: '0701740607',
    customer_id: 101,
  });
  expect(app.scenes.map(({ key }) => key)).toEqual(['subTextTranslations']);
});
