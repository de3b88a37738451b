/*
 * Checks which of the three pricings an order gets, one table row per case. Each row is turned
 * into a minimal order and user, so only the fields that decide the pricing are filled in.
 */
import type { BookingOrder } from '@/store/bookings/forms';
import { pricingOf } from './pricing';

/**
 * In order: the expected pricing, the description, the word count of each document, whether
 * automatic prices are enabled, the customer data and the typed text.
 */
type Pricing = [string, string, number[], boolean, object | null, string?];
const offered = { department: { company: { municipality: { asking_price_enabled: true } } } };
test.each<Pricing>([
  ['agency', 'a document without a word count', [120, 0], true, offered],
  ['agency', 'a user without customer data', [120], true, null],
  ['agency', 'a customer without a company', [120], true, { department: { company: null } }],
  ['quotation', 'a document if the user wants a quotation', [120], true, offered],
  ['quotation', 'a typed text if the user wants a quotation', [], true, offered],
  ['bill', 'a document if the user wants no quotation', [120], false, offered],
  ['bill', 'a typed text if the user wants no quotation', [], false, null],
  ['bill', 'a text with a Chinese name', [], false, null, 'Kallelse till 王小明'],
  // Chinese and Thai texts have no spaces, so their words can't be counted.
  ['agency', 'a Chinese text', [], true, offered, '请在星期一上午来医院。'],
  ['agency', 'a Thai text', [], false, null, 'กรุณามาที่โรงพยาบาลวันจันทร์'],
])(
  'uses the pricing "%s" for %s',
  (pricing, _order, counts, is_auto, customer_data, additional_text = '') => {
    // The counts [120, 0] make two documents, and the second makes the order uncounted. An empty
    // list makes an order without documents.
    const order = {
      text_translation_files: counts.map((words_count) => ({ words_count })),
      additional_text,
      is_auto_price_enabled: is_auto,
    } as BookingOrder;
    expect(pricingOf(order, { customer_data } as never)).toBe(pricing);
  },
);
