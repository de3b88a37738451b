import { useState } from 'react';
import { FileList, Spinner, useFileViewer } from '@/components';
import { parsedError } from '@/core/http/serviceError';
import { logAction } from '@/core/logAction';
import type { Booking, StoredFile } from '@/store/bookings/records';
import { BookingApi } from '@/store/bookings/services';
import { showOutcome } from '@/store/kit/outcomes';
import { useField } from '../parts/formRecord';
import type { EditForm } from './fields';

type Props = { booking: Booking; form: EditForm };

/** The files that the interpreter can see already. One that is deleted is gone at once. */
export function StoredFiles({ booking, form }: Props) {
  const files = useField(form, (fields) => fields.messageAttachments);
  const { isOpening, open } = useFileViewer();
  const [isDeleting, setDeleting] = useState(false);

  const remove = async ({ id }: StoredFile) => {
    logAction('Delete Message Attachment', booking);
    setDeleting(true);
    try {
      await BookingApi.deleteMessageAttachment({ messageId: booking.messages!.id, fileId: id });
      const left = form.get().messageAttachments.filter((file) => file.id !== id);
      form.set({ messageAttachments: left });
    } catch (failure) {
      showOutcome('warning', parsedError(failure).message);
    } finally {
      setDeleting(false);
    }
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
