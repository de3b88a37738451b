import type { BookingOrder } from '@/store/bookings/forms';
import { pricingOf } from './pricing';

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
  // Chinese and Thai texts have no spaces, so their words can't be counted.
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
