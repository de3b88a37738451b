import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  Button,
  centeredContent,
  FormBody,
  LoadFailure,
  PressArea,
  SceneFrame,
  StrongButton,
  Text,
  useLoadFailure,
} from '@/components';
import { AppStore } from '@/core/appStore';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { OrderSpinner } from '@/screens/booking-create/parts/OrderSpinner';
import { bookings } from '@/store/bookings';
import type { BookingOrder, PricePreview, PriceQuestion } from '@/store/bookings/forms';
import { useActions, useStore } from '@/store/kit/useStore';
import { PriceQuoteView, type QuoteHandle } from './PriceQuoteView';
import { quoteOf, textsOf } from './quote';
import { areCounted, totalWordCount } from './words';

type Props = {
  booking: BookingOrder;
  /** Continues the order. `toLanguages` contains the price for each language. */
  callback?: (
    price: Required<Pick<BookingOrder, 'is_asking_price' | 'is_express'>> &
      Pick<BookingOrder, 'toLanguages'>,
  ) => void;
};

/**
 * One request for each target language, without `is_express`: the server derives it from the
 * deadline.
 */
const priceRequestsOf = (order: BookingOrder, userId?: number): PriceQuestion[] =>
  (order.toLanguages ?? []).map((language) => ({
    from_language_id: order.from_language_id,
    to_language_id: language.id,
    total_words: totalWordCount(textsOf(order)),
    customer_deadline: `${order.date} ${order.time}`,
    is_stamped: order.is_stamped ? 1 : 0,
    language_pair_levels: order.language_pair_levels,
    deliver_with: order.deliver_with,
    customer_id: order.customer_id ?? userId,
    hours_by_translator: 2,
    language,
  }));

/** Loads the estimated prices, unless the agency's staff have to set them. */
function useEstimate(order: BookingOrder) {
  const { getTextBookingInvoicePreview } = useActions(bookings);
  const userId = useStore((state) => state.user.userDetails?.id);
  const [prices, setPrices] = useState<PricePreview[]>();
  const failure = useLoadFailure('GET_TEXT_BOOKING_INVOICE_PREVIEW');
  const isPriced =
    !!order.is_auto_price_enabled && (!!order.additional_text || areCounted(textsOf(order)));
  const isLoading = isPriced && !prices;
  const loadPrices = () =>
    void getTextBookingInvoicePreview({
      data: priceRequestsOf(order, userId),
      callback: setPrices,
    });
  const loadAtStart = useEffectEvent(loadPrices);
  useEffect(() => {
    if (isPriced) loadAtStart();
  }, [isPriced]);
  return { isLoading, failure, loadPrices, prices };
}

/** Shows the estimated price of a translation before it is ordered. */
export function PriceQuotationScreen({ booking, callback }: Props) {
  const { isLoading, failure, loadPrices, prices } = useEstimate(booking);
  const { storeBookingAttempt } = useActions(bookings);
  const view = useRef<QuoteHandle>(null);

  const abandon = () => {
    // Report the abandoned order: the agency calls the customer.
    storeBookingAttempt({ ...booking, customer_id: AppStore.getState().user.userDetails?.id });
    Router.pop();
  };
  const proceed = (is_asking_price: 0 | 1) => {
    const isExpress = prices?.some(({ cost_estimation: price }) => Number(price.express_fee) > 0);
    callback?.({
      is_asking_price,
      is_express: isExpress && !is_asking_price ? 1 : 0,
      toLanguages: prices ?? booking.toLanguages,
    });
  };

  return (
    <SceneFrame onPressedBack={abandon}>
      <FormBody
        style={styles.page}
        buttons={
          <View style={styles.buttons}>
            <View style={styles.download}>
              <Button
                round
                outline
                noMargin
                size="large"
                color="primary"
                title={get('DOWNLOAD')}
                disabled={!prices}
                onPress={() => view.current?.saveImage()}
              />
            </View>
            <View style={styles.accept}>
              <StrongButton
                noMargin
                title={get('ACCEPT_MOVE_NEXT')}
                disabled={isLoading}
                onPress={() => proceed(0)}
              />
            </View>
          </View>
        }
      >
        {isLoading ? (
          <LoadFailure reason={failure} onRetry={loadPrices} />
        ) : (
          <PriceQuoteView
            reference={view}
            showPriceQuoteHeader={false}
            {...quoteOf({ ...booking, toLanguages: prices })}
          />
        )}
        <View style={styles.manualPricing}>
          <Text fontSize={12} style={styles.small}>
            {get('PRICE_QUOTE_LOOKS_STRANGE')}
          </Text>
          <PressArea role="link" onPress={() => proceed(1)} hitSlop={8} style={styles.link}>
            <Text fontSize={12} style={[styles.small, styles.underlined]}>
              {get('ASK_MANUAL_PRICING')}
            </Text>
          </PressArea>
        </View>
      </FormBody>
      <OrderSpinner />
    </SceneFrame>
  );
}

const styles = StyleSheet.create({
  page: { ...centeredContent, padding: 20, gap: 14 },
  manualPricing: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 6 },
  small: { color: '#7B7979' },
  link: { minHeight: 44, justifyContent: 'center' },
  underlined: { textDecorationLine: 'underline' },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  download: { flexGrow: 3, flexBasis: 120 },
  accept: { flexGrow: 4, flexBasis: 160 },
});
