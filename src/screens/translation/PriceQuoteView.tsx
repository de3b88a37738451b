import { useImperativeHandle, useState, type Ref } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon, PressArea, QuietButton, Text } from '@/components';
import { Config } from '@/core/config';
import { openUrl } from '@/core/openUrl';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { linesOf, type Quote, type QuoteLine } from './quote';
import { QuotePicture } from './QuotePicture';
import { areCounted } from './words';

export type QuoteHandle = { saveImage: () => void };

type Props = Quote & {
  /** Lets a button outside of this component save the quote as a picture. */
  reference?: Ref<QuoteHandle>;
  showPriceQuoteHeader?: boolean;
  showManualPricing?: boolean;
  showDownloadBtn?: boolean;
};

/** Shows the estimated price of a translation, or that the agency will set it. */
export const PriceQuoteView = ({
  reference,
  showPriceQuoteHeader = true,
  showManualPricing = false,
  showDownloadBtn = false,
  ...quote
}: Props) => {
  if (showManualPricing) return <ManualPricingNotice />;
  const isPriced = quote.hasAditionalText || areCounted(quote.attachments ?? []);
  return (
    <>
      {showPriceQuoteHeader && <Divider text={get('PRICE_QUOTE')} />}
      <PressArea onPress={() => Router.open('priceQuotationInfo')} style={styles.info}>
        <Text style={styles.link}>{get('HOW_IT_WORKS')}</Text>
        <Icon name="information-circle-outline" size={22} color={theme.colors.primary} />
      </PressArea>
      {isPriced ? (
        <Prices reference={reference} showDownloadBtn={showDownloadBtn} {...quote} />
      ) : (
        <ManualPricingNotice />
      )}
    </>
  );
};

const Divider = ({ text }: { text: string }) => (
  <View style={styles.divider}>
    <View style={styles.rule} />
    <Text tag="h3" role="heading" style={styles.title}>
      {text}
    </Text>
    <View style={styles.rule} />
  </View>
);

const Prices = ({
  reference,
  showDownloadBtn,
  ...quote
}: Pick<Props, 'reference' | 'showDownloadBtn'> & Quote) => {
  const [pictureId, setPictureId] = useState(0);
  const saveImage = () => setPictureId(pictureId + 1);
  useImperativeHandle(reference, () => ({ saveImage }));
  if (!quote.targetLanguages?.length) return null;
  const lines = linesOf(quote);
  return (
    <>
      <View style={styles.lines}>
        {lines.map((line, index) => (
          <PriceQuoteLine key={index} {...line} />
        ))}
      </View>
      {showDownloadBtn && (
        <QuietButton iconName="download-outline" title={get('DOWNLOAD')} onPress={saveImage} />
      )}
      {pictureId > 0 && (
        <QuotePicture key={pictureId} lines={lines} onSaved={() => setPictureId(0)} />
      )}
    </>
  );
};

const PriceQuoteLine = (line: QuoteLine) => {
  if (!('price' in line)) {
    const isHeading = line.kind === 'heading';
    return (
      <Text
        tag={isHeading ? 'h3' : 'h4'}
        style={[isHeading ? styles.title : styles.text, styles.section]}
      >
        {line.text}
      </Text>
    );
  }
  const isTotal = line.kind === 'total';
  return (
    <View style={[styles.line, isTotal && styles.total]}>
      <Text tag={isTotal ? 'h3' : 'h4'} style={[styles.lineText, isTotal && styles.title]}>
        {line.text}
      </Text>
      {!!line.extra && <Text style={styles.text}>{line.extra}</Text>}
      <Text tag={isTotal ? 'h2' : 'h4'} style={[styles.price, isTotal && styles.totalPrice]}>
        {line.price}
      </Text>
    </View>
  );
};

const openContact = () => openUrl(Config.CONTACT_URL ?? '');

const ManualPricingNotice = () => (
  <View style={styles.notice}>
    <Icon name="information-circle-outline" size={22} color={theme.colors.primary} />
    <View style={styles.noticeText}>
      <Text style={styles.text}>{get('QUOTE_AFTER_ORDER')}</Text>
      <PressArea role="link" onPress={openContact} style={styles.contact}>
        <Text style={styles.text}>
          {`${get('IF_YOU_HAVE_QUESTION')}  `}
          <Text style={styles.link}>{get('CONTACT_US')}</Text>
        </Text>
      </PressArea>
    </View>
  </View>
);

const { colors, fonts } = theme;

const styles = StyleSheet.create({
  divider: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  rule: { flex: 1, height: 1, backgroundColor: theme.borderColors.light },
  info: { flexDirection: 'row', alignItems: 'center', minHeight: 44, gap: 6 },
  lines: { gap: 6 },
  section: { marginTop: 8 },
  title: { color: colors.dusky, fontFamily: fonts.bold },
  text: { color: colors.darkGray },
  line: { flexDirection: 'row', gap: 12 },
  // Lets a long file name wrap: otherwise it pushes the price off the screen.
  lineText: { flex: 1, minWidth: 0, color: colors.darkGray },
  price: { color: colors.dusky, fontFamily: fonts.medium },
  total: { flexWrap: 'wrap', alignItems: 'center', marginTop: 8 },
  totalPrice: { color: colors.red, fontFamily: fonts.bold },
  notice: {
    flexDirection: 'row',
    gap: 10,
    padding: 12,
    borderRadius: 10,
    backgroundColor: colors.lightGrey,
  },
  noticeText: { flex: 1, gap: 4 },
  contact: { minHeight: 44, justifyContent: 'center' },
  link: { color: colors.primary, textDecorationLine: 'underline' },
});
