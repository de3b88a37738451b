import { useEffect, useEffectEvent } from 'react';
import {
  FieldGroup,
  FileList,
  FormPage,
  SceneFrame,
  Spinner,
  StrongButton,
  useField,
  useFileViewer,
} from '@/components';
import { get } from '@/i18n';
import { PriceQuoteView } from '@/screens/translation/PriceQuoteView';
import { knownPrices, quoteOf } from '@/screens/translation/quote';
import { bookings } from '@/store/bookings';
import { readContract } from '@/store/bookings/contract';
import { useActions } from '@/store/kit/useStore';
import { translators } from '@/store/translators';
import { MessageField, NewFiles } from '../parts/DetailFields';
import { knownLevels } from '../parts/levels';
import type { OrderForm } from '../parts/order';
import { OrderSpinner } from '../parts/OrderSpinner';
import type { ConfirmationProps } from './confirmationForm';
import { ContractFields } from './ContractFields';
import { MeetingFields } from './MeetingFields';
import { Questions } from './Questions';
import { RecipientFields } from './RecipientFields';
import { Summary } from './Summary';
import { usePlaceOrder } from './usePlaceOrder';

/** The last step of an order: accepted alternatives, references, message, and whom to notify. */
export function BookingConfirmation(props: ConfirmationProps) {
  const { booking, validationResponse, advanceBooking } = props;
  const { form, questions, status, submit } = usePlaceOrder(props);
  const contract = readContract(validationResponse.booking_field);
  const { getEmailsConfirmation } = useActions(bookings);
  const { getTranslatorLevels } = useActions(translators);
  const load = useEffectEvent(() => {
    getEmailsConfirmation();
    // One of the questions contains the names of the ordered interpreter levels: load them.
    const { translator_levels: ids = [] } = booking;
    if (knownLevels(ids.map(Number)).length < ids.length) getTranslatorLevels();
  });
  useEffect(() => load(), []);

  const isTranslation = booking.type === 'text_translation';
  const isMessage = booking.type === 'convey';
  // Only show the estimate that the customer has seen, or a notice that the agency will set the
  // price. A new estimate could include an express fee that they haven't agreed to.
  const hasPrice = isTranslation && !!(booking.is_asking_price || knownPrices(booking));
  return (
    <SceneFrame isSending={status === 'sending'}>
      <FormPage
        form={form}
        onSubmit={submit}
        renderButtons={(button) => (
          <StrongButton
            noMargin
            title={advanceBooking?.isAdd ? 'Add' : get('CREATE_NEW_BOOKING')}
            disabled={status !== 'idle'}
            {...button}
          />
        )}
      >
        <Summary {...props} />
        <Questions {...props} form={form} questions={questions} />
        <MeetingFields form={form} type={booking.type} contract={contract} />
        <ContractFields form={form} contract={contract} />
        {!isTranslation && (
          <FieldGroup form={form}>
            {!booking.message && <MessageField form={form} />}
            {!isMessage && (
              <>
                <NewFiles form={form} />
                <CopiedFiles form={form} />
              </>
            )}
          </FieldGroup>
        )}
        {hasPrice && (
          <FieldGroup form={form}>
            <PriceQuoteView
              showDownloadBtn
              showManualPricing={!!booking.is_asking_price}
              {...quoteOf(booking)}
            />
          </FieldGroup>
        )}
        <RecipientFields form={form} />
      </FormPage>
      <OrderSpinner />
    </SceneFrame>
  );
}

/** The files of a copied booking. Removing one here doesn't delete it from that booking. */
function CopiedFiles({ form }: { form: OrderForm }) {
  const files = useField(form, (fields) => fields.messageAttachments);
  const { isOpening, open } = useFileViewer();
  const remove = (removed: { id?: unknown }) =>
    form.set({ messageAttachments: files.filter(({ id }) => id !== removed.id) });
  if (!files.length) return null;
  return (
    <>
      <FileList files={files} onOpen={open} onRemove={remove} />
      <Spinner visible={isOpening} />
    </>
  );
}
