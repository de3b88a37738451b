/*
 * Lets a customer order a message to be conveyed by phone, and change one that was ordered before.
 * Both screens draw the same `MessageRows`, but they save differently: a new order is turned into
 * a full request and validated, whereas an edit is reduced to a change against the stored booking.
 * After an order has been placed, the draft is replaced by a form derived from the old one, ready
 * for the next message. Form values live in the form object, which the rows read and write
 * directly.
 */
import { useRef, type ReactNode } from 'react';
import {
  FormButtons,
  FormPage,
  FieldGroup,
  SceneFrame,
  StrongButton,
  FormTextField,
  useDraft,
} from '@/components';
import { Config } from '@/core/config';
import { CrashReporter } from '@/core/crashReporter';
import { get } from '@/i18n';
import { bookings } from '@/store/bookings';
import type { BookingOrder } from '@/store/bookings/forms';
import type { Booking } from '@/store/bookings/records';
import { useActions } from '@/store/kit/useStore';
import { EditFrame, type EditProps } from '../edit/EditFrame';
import { ReferenceFields } from '../edit/ReferenceFields';
import { StoredFiles } from '../edit/StoredFiles';
import { buildChange } from '../edit/buildChange';
import { NewFiles, RecipientField } from '../parts/DetailFields';
import { OrderSpinner } from '../parts/OrderSpinner';
import { DateRow, LanguageRow, StartRow } from '../parts/OrderRows';
import { useOnOrderPlaced } from '../parts/useOnOrderPlaced';
import {
  toMessageRequest,
  messageMapping,
  newMessage,
  nextMessage,
  createMessageEditForm,
  type MessageForm,
} from './message';

/** Orders a message, which an interpreter passes on by phone. */
export function ConveyingService() {
  // The form comes from a draft rather than from local state, so it has to be exchanged through
  // `replaceForm`.
  const { form, replaceForm } = useDraft('message order', newMessage);
  const sent = useRef<BookingOrder>(null);
  const { validateBooking } = useActions(bookings);
  // Both arguments are functions, so the ref and the form are read when they are needed. Passing
  // `sent.current` itself would hand over the value of this render, which is null before the first
  // order.
  useOnOrderPlaced(
    () => sent.current,
    () => replaceForm(nextMessage(form)),
  );

  const order = () => {
    CrashReporter.logScreenWithAction('Validate Booking - type: convey');
    const data = toMessageRequest(form.get());
    // The ref keeps the same object that goes to `validateBooking`, so that the placed order can
    // be matched with the one sent from here. It is set first, to be ready whatever the action
    // leads to.
    sent.current = data;
    validateBooking({ data, form });
  };

  return (
    <SceneFrame>
      <FormPage
        form={form}
        onSubmit={order}
        renderButtons={(button) => <StrongButton noMargin title={get('BOOK')} {...button} />}
      >
        <MessageRows form={form}>
          {Config.CONVEYING_RESTRICTIONS === 'false' && <NewFiles form={form} />}
        </MessageRows>
      </FormPage>
      <OrderSpinner />
    </SceneFrame>
  );
}

/**
 * The mapping given to the frame is also the one `save` uses to work out the change, so both sides
 * agree on how form fields relate to the booking.
 */
export const EditConveyingService = (props: EditProps) => (
  <EditFrame {...props} mapping={messageMapping} createForm={createMessageEditForm} Form={Form} />
);

function Form({ booking, form }: { booking: Booking; form: MessageForm }) {
  const { updateBooking } = useActions(bookings);
  const { selectedNotificationType } = form.get();

  const save = () => {
    const change = buildChange(messageMapping, booking, form);
    // If `buildChange` returns nothing, no update is dispatched.
    if (change) updateBooking(change);
  };

  return (
    <FormPage
      form={form}
      onSubmit={save}
      renderButtons={(button) => <FormButtons title="SAVE" {...button} />}
    >
      <MessageRows form={form} />
      {!!selectedNotificationType && (
        <FieldGroup form={form} fields={['fax', 'sms']} title={get('CONFIRMATION')}>
          <RecipientField form={form} isRequired={selectedNotificationType !== 'email'} />
        </FieldGroup>
      )}
      <ReferenceFields booking={booking} form={form} />
      <FieldGroup form={form}>
        <FormTextField
          multiline
          form={form}
          field="message"
          title={get('MESSAGE_FOR_INTERPRETER')}
          placeholderText={get('WRITE_MESSAGE')}
        />
        <NewFiles form={form} />
        <StoredFiles booking={booking} form={form} />
      </FieldGroup>
    </FormPage>
  );
}

/**
 * The children land in the same group as the message and its instructions. The order screen puts
 * its file field there; the edit screen passes none and shows its files further down.
 */
const MessageRows = ({ form, children }: { form: MessageForm; children?: ReactNode }) => (
  <>
    <LanguageRow form={form} />
    <FieldGroup form={form} fields={['conveyMessage']}>
      <FormTextField
        multiline
        isRequired
        form={form}
        field="conveyMessage"
        title={get('MESSAGE_TO_BE_CONVEYED')}
        placeholderText={get('WRITE_MESSAGE')}
        lockedAs="MESSAGE_TO_BE_CONVEYED"
      />
      <FormTextField
        multiline
        form={form}
        field="conveyInstructions"
        title={get('OTHER_INSTRUCTIONS_TO_INTERPRETER')}
        placeholderText={get('WRITE_OTHER_INSTRUCTIONS')}
      />
      {children}
    </FieldGroup>
    <DateRow form={form} title="CONVEY_DATE" lockedAs="DATE" />
    <StartRow form={form} title="TIME" />
    <FieldGroup form={form} fields={['phoneNumber']}>
      <FormTextField
        isRequired
        form={form}
        field="phoneNumber"
        title={get('PATIENT_PHONE')}
        placeholderText="073 00 00 000"
        keyboardType="phone-pad"
      />
    </FieldGroup>
  </>
);
