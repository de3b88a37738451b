/*
 * Collects an order for a text translation and takes it as far as validation. Pressing the button
 * turns the form's current fields into a request, and the pricing then decides whether validation
 * starts at once or waits for the price quotation scene to call back. The rows share nothing but
 * the form, which each of them receives.
 */
import { StyleSheet, View } from 'react-native';
import {
  FormPage,
  FieldGroup,
  Icon,
  SceneFrame,
  StrongButton,
  Text,
  useDraft,
  useField,
  FullWidth,
} from '@/components';
import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { CrashReporter } from '@/core/crashReporter';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { MessageField } from '@/screens/booking-create/parts/DetailFields';
import { DateRow, StartRow } from '@/screens/booking-create/parts/OrderRows';
import { bookings } from '@/store/bookings';
import type { BookingOrder } from '@/store/bookings/forms';
import { useActions } from '@/store/kit/useStore';
import { Choice } from './Choice';
import { pricingOf } from './pricing';
import { SourceText } from './SourceText';
import {
  newTranslation,
  resetForm,
  toTranslationRequest,
  type TranslationForm,
} from './translationForm';
import {
  BusyOrderSpinner,
  DescriptionField,
  LanguageRows,
  LevelRows,
  OptionRows,
} from './TranslationRows';

export function TextTranslations() {
  const { form } = useDraft('translation order', newTranslation);
  const { validateBooking } = useActions(bookings);

  const order = () => {
    const fields = form.get();
    // This is a count of running uploads. An order made now would lack the documents still on
    // their way.
    if (fields.uploading) return;
    CrashReporter.logScreenWithAction('Validate Booking - type: text_translation');
    // Ids are compared as text, so 72 and "72" are the same language. A single match among the
    // targets stops the order.
    if (fields.toLanguageIds.some((id) => String(id) === String(fields.languageId)))
      return showAlert(get('APP_NAME'), get('SAME_SOURCE_AND_TARGET'));
    const booking = toTranslationRequest(fields);
    // Kept as a function because the quotation scene may call it later, with price fields that
    // override those of the booking. The reset gets the booking that was sent, so a form changed
    // since then can keep its content.
    const validate = (price: Partial<BookingOrder>) =>
      validateBooking(
        { data: { ...booking, ...price }, form },
        { clearTextTransState: () => resetForm(form, booking) },
      );
    // A quotation opens its own scene first. Otherwise the order is validated directly, with
    // is_asking_price 1 for "agency" and 0 for any other result; a document with too few words to
    // be counted gives 1.
    const pricing = pricingOf(booking, AppStore.getState().user.userDetails);
    if (pricing === 'quotation') Router.open('priceQuotation', { booking, callback: validate });
    else validate({ is_asking_price: pricing === 'agency' ? 1 : 0 });
  };

  // LevelRows and OptionRows need withStamp together: one removes the stamp when the level
  // changes, the other refuses it at the wrong level.
  return (
    <SceneFrame>
      <FormPage
        form={form}
        onSubmit={order}
        renderButtons={(button) => <StrongButton noMargin title={get('BOOK')} {...button} />}
      >
        <LanguageRows form={form} />
        <SourceText form={form} />
        <FieldGroup form={form} fields={['descriptions', 'message']}>
          <DescriptionField form={form} />
          <MessageField isRequired form={form} />
        </FieldGroup>
        <DateRow form={form} />
        <Deadline form={form} />
        <LevelRows withStamp form={form} />
        <OptionRows withStamp form={form} />
        <PriceRow form={form} />
      </FormPage>
      <BusyOrderSpinner form={form} />
    </SceneFrame>
  );
}

type Props = { form: TranslationForm };

/**
 * The setting is text, not a boolean. "true" asks for a time, "false" explains the delivery time
 * instead, and any other value shows nothing.
 */
const Deadline = ({ form }: Props) => {
  switch (Config.TEXT_TRANSLATION_INCLUDE_TIME_WHEN_CREATE) {
    case 'true':
      return <StartRow form={form} title="TIME" />;
    case 'false':
      return (
        <FieldGroup form={form}>
          <View style={styles.information}>
            <Icon name="information-circle-outline" size={22} color={theme.colors.primary} />
            <Text style={styles.words}>{get('DELIVERY_TIME_MESSAGE')}</Text>
          </View>
        </FieldGroup>
      );
    default:
      return null;
  }
};

/**
 * Reads its field here rather than in TextTranslations, so the subscription to the tick belongs to
 * this row alone.
 */
function PriceRow({ form }: Props) {
  const isRequested = useField(form, (fields) => fields.isAutoPriceEnabled);
  return (
    <FieldGroup form={form}>
      <FullWidth>
        <Choice
          title={get('GET_PRICE_QUOTATION')}
          note={get('PRICE_QUOTE_EXPLAINATION')}
          isChosen={isRequested}
          onPress={() => form.set({ isAutoPriceEnabled: !isRequested })}
        />
      </FullWidth>
    </FieldGroup>
  );
}

const styles = StyleSheet.create({
  information: { flexDirection: 'row', gap: 10 },
  words: { flex: 1, color: theme.colors.darkGray },
});
