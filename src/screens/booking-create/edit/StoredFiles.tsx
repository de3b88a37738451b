import { useState } from 'react';
import { FileList, Spinner, useField, useFileViewer } from '@/components';
import { logAction } from '@/core/logAction';
import type { Booking, StoredFile } from '@/store/bookings/records';
import { BookingApi } from '@/store/bookings/services';
import { rememberAccount, settled, showMessage } from '@/store/kit';
import type { OrderForm } from '../parts/order';

const deleteFile = settled(BookingApi.deleteMessageAttachment);

/** The files of the saved message. Removing one deletes it at once, not when the form is saved. */
export function StoredFiles({ booking, form }: { booking: Booking; form: OrderForm }) {
  const files = useField(form, (fields) => fields.messageAttachments);
  const { isOpening, open } = useFileViewer();
  const [isDeleting, setDeleting] = useState(false);

  const view = (file: StoredFile) => {
    logAction('View Message Attachment', booking);
    open(file);
  };
  const remove = async ({ id }: StoredFile) => {
    logAction('Delete Message Attachment', booking);
    const isSameAccount = rememberAccount();
    setDeleting(true);
    const outcome = await deleteFile({ messageId: booking.messages!.id, fileId: id });
    setDeleting(false);
    // Treat status 404 as success: an earlier request has deleted the file, but its response was
    // lost.
    if (outcome.ok || outcome.failure.status === 404) {
      const remaining = form.get().messageAttachments.filter((file) => file.id !== id);
      form.set({ messageAttachments: remaining });
    } else if (isSameAccount()) showMessage('warning', outcome.failure.message);
  };

  if (!files.length) return null;
  return (
    <>
      <FileList files={files} onOpen={view} onRemove={(file) => void remove(file)} />
      <Spinner visible={isOpening || isDeleting} />
    </>
  );
}
