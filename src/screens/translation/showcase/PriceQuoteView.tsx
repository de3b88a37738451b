/*
 * Shows the price quote in two states: with known prices, and with the note that the agency sets
 * the price.
 */
import { View } from 'react-native';
import type { Example } from '@/components/showcase';
import { PriceQuoteView } from '../PriceQuoteView';

/**
 * The amounts add up: 228 + 114 + 250 + 65 = 657, and the express fee is 50% of 228.
 */
const price = {
  text_translation_fee: 228,
  express_fee: 114,
  express_surcharge: 50,
  verification_fee: 250,
  postage_fee: 65,
  total_price: 657,
};

/**
 * The second language has no extra fees, so the example covers both a full and a minimal estimate.
 */
const quote = {
  sourceLanguage: 'Arabiska',
  targetLanguages: [
    { id: 72, name: 'Svenska', cost_estimation: price },
    { id: 15, name: 'Engelska', cost_estimation: { text_translation_fee: 228, total_price: 228 } },
  ],
  attachments: [{ name: 'Registerutdrag från folkbokföringen 2026.pdf', words_count: 120 }],
};

const box = { gap: 14, padding: 20, backgroundColor: 'white' } as const;

export default [
  {
    title: 'Priced',
    render: () => (
      <View style={box}>
        <PriceQuoteView {...quote} />
      </View>
    ),
  },
  {
    title: 'The agency sets the price',
    render: () => (
      <View style={box}>
        <PriceQuoteView showManualPricing />
      </View>
    ),
  },
] satisfies Example[];
