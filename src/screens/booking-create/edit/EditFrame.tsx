import {
  useEffect,
  useEffectEvent,
  useState,
  useSyncExternalStore,
  type ComponentType,
} from 'react';
import {
  FileList,
  FieldGroup,
  LoadFailure,
  SceneFrame,
  Spinner,
  FormTextField,
  UploadSpinner,
  useDraft,
  useField,
  useFileViewer,
} from '@/components';
import { BookingStatus, BookingType } from '@/core/constants';
import { uploads } from '@/core/http/uploads';
import { logAction } from '@/core/logAction';
import { get } from '@/i18n';
import { useFullBooking } from '@/screens/bookings/useFullBooking';
import { bookings } from '@/store/bookings';
import type { Booking, StoredFile } from '@/store/bookings/records';
import { BookingApi } from '@/store/bookings/services';
import { rememberAccount, settled, showMessage } from '@/store/kit';
import { useActions, useStore } from '@/store/kit/useStore';
import { EntryField } from '../parts/EntryField';
import type { OrderFields, OrderForm } from '../parts/order';
import { hasAdditionalField } from './changeBooking';
import { undoLockedEdits, type FormMapping } from './formMapping';

const { deleteMessageAttachment, getInvoiceLcr } = BookingApi;
const deleteFile = settled(deleteMessageAttachment);

/** Props of the screens that change a booking. */
export type EditProps = {
  /** The booking as the list of bookings contains it, with fewer fields than its details. */
  booking: Booking;
};

type FormProps<Fields extends OrderFields> = { booking: Booking; form: OrderForm<Fields> };

type FrameProps<Fields extends OrderFields> = EditProps & {
  mapping: FormMapping<Fields>;
  createForm: (booking: Booking) => OrderForm<Fields>;
  Form: ComponentType<FormProps<Fields>>;
};

const isUploading = () => uploads.percent() !== undefined;

/**
 * Loads the late-cancellation rule of an accepted booking. Translations don't need it: once they
 * are accepted, only their recipients can be changed.
 */
const loadCancellationRule = async ({ id, status_id, type }: Booking) => {
  if (status_id !== BookingStatus.assigned || type === BookingType.textTranslations) return null;
  const rules = await settled(getInvoiceLcr)(id);
  if (rules.ok) return rules.data;
  // The server has no late-cancellation rule for this booking, so it can still be changed.
  if ([403, 404, 422].includes(rules.failure.status)) return null;
  throw rules.failure;
};

/** Loads the whole booking, then shows its form. */
export function EditFrame<Fields extends OrderFields>({
  booking: listed,
  ...formProps
}: FrameProps<Fields>) {
  const { booking, failure, reload } = useFullBooking(listed, loadCancellationRule);
  const isBusy = useStore((state) => state.bookings.loading);
  // Allow the user to leave during an upload, which can take long.
  const canLeave = useSyncExternalStore(uploads.subscribe, isUploading);
  const { getEmailsConfirmation } = useActions(bookings);
  useEffect(() => void getEmailsConfirmation(), [getEmailsConfirmation]);

  return (
    <SceneFrame isSending={isBusy && !!booking && !canLeave}>
      {booking && <LoadedForm booking={booking} {...formProps} />}
      <LoadFailure reason={failure} onRetry={reload} />
      <UploadSpinner visible={isBusy || (!booking && failure === undefined)} />
    </SceneFrame>
  );
}

function LoadedForm<Fields extends OrderFields>({
  booking,
  mapping,
  createForm,
  Form,
}: FrameProps<Fields>) {
  const { form } = useDraft(`edit ${booking.id}`, () => createForm(booking));
  // Undo edits that aren't possible any more: an interpreter may have accepted the booking since
  // the user made them.
  const undoEdits = useEffectEvent(() => {
    const what = undoLockedEdits(mapping, booking, form);
    if (what) showMessage('warning', get('EDITS_NO_LONGER_POSSIBLE', { what }));
  });
  useEffect(() => undoEdits(), []);
  return <Form booking={booking} form={form} />;
}

type Props = { booking: Booking; form: OrderForm };

/** The fields for the customer's names and references. */
export const ReferenceFields = ({ booking, form }: Props) => (
  <FieldGroup form={form} fields={['additionalField']}>
    <EntryField form={form} field="bookerName" title={get('BOOKER_NAME')} />
    <EntryField form={form} field="reference" title={get('REFERENCE')} />
    <EntryField form={form} field="staffName" title={get('STAFF_NAME')} />
    {hasAdditionalField(booking) && (
      <FormTextField
        form={form}
        field="additionalField"
        title={booking.additional_field_label || 'Tilläggsinformation'}
        isRequired={!!booking.additional_field}
      />
    )}
  </FieldGroup>
);

/** The files of the saved message. Removing one deletes it at once, not when the form is saved. */
export function StoredFiles({ booking, form }: Props) {
  const files = useField(form, (fields) => fields.messageAttachments);
  const { isOpening, open } = useFileViewer();
  const [isDeleting, setDeleting] = useState(false);

  const remove = async ({ id }: StoredFile) => {
    logAction('Delete Message Attachment', booking);
    const isSameAccount = rememberAccount();
    setDeleting(true);
    const outcome = await deleteFile({ messageId: booking.messages!.id, fileId: id });
    setDeleting(false);
    // 404: an earlier tap has deleted the file, but its response was lost.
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
