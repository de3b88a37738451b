import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from '@/components';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { PricePreview } from '@/store/bookings/forms';
import type { CostEstimation } from '@/store/bookings/records';
import { ManualPricingNotice } from './ManualPricingNotice';
import { PriceQuoteLine } from './PriceQuoteLine';
import { areCounted, wordsIn, type CountedText } from './words';

type Props = {
  sourceLanguage?: string;
  showPriceQuoteHeader?: boolean;
  /** The text was typed: there are no documents to list. */
  hasAditionalText?: boolean;
  targetLanguages?: PricePreview[];
  attachments?: CountedText[];
  showManualPricing?: boolean;
};

type Fee = keyof CostEstimation;

const feeOf = ({ cost_estimation }: PricePreview, fee: Fee) => Number(cost_estimation[fee] ?? 0);

/** Without the traces that adding fractions leaves: 0.1 and 0.2 are 0.3. */
const sumOf = (languages: PricePreview[], fee: Fee) =>
  Number(languages.reduce((sum, language) => sum + feeOf(language, fee), 0).toPrecision(12));

const rounded = (amount: number) => Number(amount.toFixed(2));

/** What a translation is likely to cost, or that the agency will say so. */
export const PriceQuoteView = ({
  showPriceQuoteHeader = true,
  showManualPricing = false,
  ...quote
}: Props) => {
  if (showManualPricing) return <ManualPricingNotice />;
  const isPriced = quote.hasAditionalText || areCounted(quote.attachments ?? []);
  return (
    <>
      {showPriceQuoteHeader && (
        <View style={styles.divider}>
          <View style={styles.rule} />
          <Text tag="h3" role="heading" style={styles.title}>
            {get('PRICE_QUOTE')}
          </Text>
          <View style={styles.rule} />
        </View>
      )}
      {isPriced ? <Prices {...quote} /> : <ManualPricingNotice />}
    </>
  );
};

const Prices = ({
  sourceLanguage = '',
  hasAditionalText = false,
  targetLanguages = [],
  attachments = [],
}: Props) => {
  const having = (fee: Fee) => targetLanguages.filter((language) => feeOf(language, fee));
  const express = having('express_fee');
  const fees = [
    { title: 'VT_STAMP', fee: 'verification_fee', show: rounded },
    { title: 'MAIL', fee: 'postage_fee', show: Number },
    { title: 'TRANSACTION_FEE', fee: 'transaction_fee', show: rounded },
    { title: 'FORMATTING_FEE', fee: 'formatting_fee', show: rounded },
  ] as const;
  return (
    <>
      <Section title="PRICE_PER_WORD">
        {targetLanguages.map((language) => (
          <PriceQuoteLine
            key={language.id}
            first={sourceLanguage}
            second={language.name}
            price={feeOf(language, 'text_translation_fee')}
          />
        ))}
      </Section>
      {!!express.length && (
        <Section title="EXPRESS_DELIVERY_CHARGES">
          {express.map((language) => (
            <PriceQuoteLine
              key={language.id}
              first={sourceLanguage}
              second={language.name}
              extra={feeOf(language, 'express_surcharge')}
              price={feeOf(language, 'express_fee')}
            />
          ))}
        </Section>
      )}
      {fees.map(({ title, fee, show }) => {
        const { length } = having(fee);
        const price = show(sumOf(targetLanguages, fee));
        return (
          !!length && (
            <PriceQuoteLine key={fee} first={get(title)} sign="x" second={length} price={price} />
          )
        );
      })}
      <View style={styles.total}>
        <Text tag="h3" style={styles.totalTitle}>
          {get('TOTAL_ESTIMATED_PRICE')}
        </Text>
        <Text tag="h2" style={styles.totalPrice}>
          {`${sumOf(targetLanguages, 'total_price')} kr`}
        </Text>
      </View>
      <Section title="WORDS_COUNT">
        {!hasAditionalText &&
          attachments.map(({ name, words_count }, index) => (
            <PriceQuoteLine key={index} first={name} sign="" price={words_count} unit="" />
          ))}
        <PriceQuoteLine first={get('TOTAL_WORDS')} sign="" price={wordsIn(attachments)} unit="" />
      </Section>
      <Text style={styles.note}>{get('PRICE_ESTIMATION_NOTE_DETAILS')}</Text>
    </>
  );
};

const Section = ({ title, children }: { title: string; children: ReactNode }) => (
  <View style={styles.section}>
    <Text tag="h3" style={styles.title}>
      {get(title)}
    </Text>
    {children}
  </View>
);

const { colors, fonts } = theme;

const styles = StyleSheet.create({
  divider: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  rule: { flex: 1, height: 1, backgroundColor: theme.borderColors.light },
  section: { gap: 6 },
  title: { color: colors.dusky, fontFamily: fonts.bold },
  total: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 12 },
  totalTitle: { flexGrow: 1, color: colors.dusky, fontFamily: fonts.bold },
  totalPrice: { color: colors.red, fontFamily: fonts.bold },
  note: { color: colors.darkGray },
});
