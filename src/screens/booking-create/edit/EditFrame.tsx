import { useEffect, useState, useSyncExternalStore, type ComponentType } from 'react';
import {
  FileList,
  FieldGroup,
  LoadFailure,
  SceneFrame,
  Spinner,
  TypedField,
  UploadSpinner,
  useField,
  useFileViewer,
} from '@/components';
import { BookingStatus, BookingType } from '@/core/constants';
import { uploads } from '@/core/http/uploads';
import { logAction } from '@/core/logAction';
import { get } from '@/i18n';
import { useFullBooking } from '@/screens/bookings/useFullBooking';
import { bookings } from '@/store/bookings';
import type { BookingChange } from '@/store/bookings/forms';
import type { Booking, StoredFile } from '@/store/bookings/records';
import { BookingApi } from '@/store/bookings/services';
import { sameAccount, settled, showMessage } from '@/store/kit';
import { useActions, useStore } from '@/store/kit/useStore';
import { EntryField } from '../parts/Field';
import type { OrderFields, OrderForm } from '../parts/order';
import { hasAdditionalField } from './changeBooking';

const { deleteMessageAttachment, getInvoiceLcr } = BookingApi;
const deleteFile = settled(deleteMessageAttachment);

/** With what such a form is opened. */
export type ToChange = {
  /** As its list knows it. */
  booking: Booking;
  /** What was said in the form before, which had to begin anew as somebody had accepted the booking. */
  typed?: BookingChange['topics'];
};

type FormProps<Fields extends OrderFields> = { booking: Booking; form: OrderForm<Fields> };

type FrameProps<Fields extends OrderFields> = ToChange & {
  open: (booking: Booking) => OrderForm<Fields>;
  Form: ComponentType<FormProps<Fields>>;
};

const isUploading = () => uploads.percent() !== undefined;

/** How late an accepted booking can still be changed. A translation never can be, but for who is told of it. */
const lateRules = async ({ id, status_id, type }: Booking) =>
  status_id === BookingStatus.assigned && type !== BookingType.textTranslations
    ? getInvoiceLcr(id)
    : null;

/** Around a form that changes a booking, which is there once the whole booking is. */
export function EditFrame<Fields extends OrderFields>({
  booking: listed,
  ...opened
}: FrameProps<Fields>) {
  const { booking, failure, askAgain } = useFullBooking(listed, lateRules);
  const { typed } = opened;
  // Once somebody has accepted it, it is another one to its form.
  useEffect(() => void (typed && askAgain()), [typed, askAgain]);
  const isBusy = useStore((state) => state.bookings.loading);
  // A large file may take longer than somebody wants to wait.
  const mayLeave = useSyncExternalStore(uploads.subscribe, isUploading);
  const { getEmailsConfirmation } = useActions(bookings);
  useEffect(() => void getEmailsConfirmation(), [getEmailsConfirmation]);

  return (
    <SceneFrame isSending={isBusy && !!booking && !mayLeave}>
      {booking && <Filled key={booking.id} booking={booking} {...opened} />}
      <LoadFailure reason={failure} onRetry={askAgain} />
      <UploadSpinner visible={isBusy || (!booking && failure === undefined)} />
    </SceneFrame>
  );
}

/** What is no part of what an interpreter accepts. */
const alwaysEditableTopics = [
  'BOOKER_NAME',
  'STAFF_NAME',
  'REFERENCE',
  'MESSAGE_FOR_INTERPRETER',
  'CONFIRMATION',
];

function Filled<Fields extends OrderFields>({
  booking,
  typed = {},
  open,
  Form,
}: FrameProps<Fields>) {
  const [form] = useState(() => {
    const opened = open(booking);
    const kept = ['ATTACHMENT', ...(opened.isLocked() ? [] : alwaysEditableTopics)];
    opened.set(Object.assign({}, ...kept.map((title) => typed[title])));
    return opened;
  });
  return <Form booking={booking} form={form} />;
}

type Props = { booking: Booking; form: OrderForm };

/** By which names the customer knows the booking. */
export const ReferenceFields = ({ booking, form }: Props) => (
  <FieldGroup form={form} fields={['additionalField']}>
    <EntryField form={form} field="bookerName" title={get('BOOKER_NAME')} />
    <EntryField form={form} field="reference" title={get('REFERENCE')} />
    <EntryField form={form} field="staffName" title={get('STAFF_NAME')} />
    {hasAdditionalField(booking) && (
      <TypedField
        form={form}
        field="additionalField"
        title={booking.additional_field_label || 'Tilläggsinformation'}
        isRequired={!!booking.additional_field}
      />
    )}
  </FieldGroup>
);

/** The files that the interpreter can see already. One that is deleted is gone at once. */
export function StoredFiles({ booking, form }: Props) {
  const files = useField(form, (fields) => fields.messageAttachments);
  const { isOpening, open } = useFileViewer();
  const [isDeleting, setDeleting] = useState(false);

  const remove = async ({ id }: StoredFile) => {
    logAction('Delete Message Attachment', booking);
    const isSameAccount = sameAccount();
    setDeleting(true);
    const outcome = await deleteFile({ messageId: booking.messages!.id, fileId: id });
    setDeleting(false);
    // An earlier tap may have come as far as that.
    if (outcome.ok || outcome.failure.status === 404) {
      const left = form.get().messageAttachments.filter((file) => file.id !== id);
      form.set({ messageAttachments: left });
    } else if (isSameAccount()) showMessage('warning', outcome.failure.message);
  };

  if (!files.length) return null;
  return (
    <>
      <FileList
        files={files}
        onOpen={(file) => {
          logAction('View Message Attachment', booking);
          open(file);
        }}
        onRemove={(file) => void remove(file)}
      />
      <Spinner visible={isOpening || isDeleting} />
    </>
  );
}
