import equal from 'fast-deep-equal';
import { BookingStatus } from '@/core/constants';
import { userError } from '@/core/http/serviceError';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { WRITE_ONLY, type Change } from '../../kit';
import type { BookingChange, DocumentRemoval, NewFiles } from '../forms';
import type { Booking, StoredFile } from '../records';
import { isCancelled } from '../rules';
import { BookingApi } from '../services';
import { forgetUploadsIfRejected, holdsUpload } from '../services/uploads';
import { isInFront } from './details';

const { assigned } = BookingStatus;

type FileChanges = { added: NewFiles; removed: DocumentRemoval[] };
type Topics = BookingChange['topics'];
type Fields = Topics & { files: FileChanges };

const uploadIds = (files: NewFiles) => files.flatMap((file) => ('uuid' in file && file.uuid) || []);

/** Leaves out files that an earlier attempt has already added to the booking. */
const filesToAdd = (booking: Booking, { added }: FileChanges) =>
  added.filter((file) => !uploadIds([file]).some((uuid) => holdsUpload(booking, uuid)));

/** Returns the files that the user has removed, but that are still on the server. */
const filesToRemove = (
  { messages, text_translation }: Booking,
  { added, removed }: FileChanges,
  attempts: Partial<Fields>[],
) => {
  // An earlier attempt may have saved new files that the user has removed from the form since:
  // delete them, too.
  const withdrawn = attempts
    .flatMap(({ files }) => uploadIds(files?.added ?? []))
    .filter((uuid) => !holdsUpload(added, uuid));
  const isWithdrawn = (file: StoredFile) => withdrawn.some((uuid) => holdsUpload(file, uuid));
  const isRemoved = ({ id }: StoredFile) => removed.some(({ file_id }) => file_id === id);
  const documents = text_translation?.files ?? [];
  return {
    documents: documents.filter((file) => isRemoved(file) || isWithdrawn(file)),
    attachments: (messages?.files ?? []).filter(isWithdrawn),
  };
};

/**
 * Throws if an interpreter has accepted the booking while the customer was editing it. The form
 * then shows the accepted booking, and keeps the edits that are still possible.
 */
const ensureNotAccepted = ({ booking }: BookingChange, current: Booking) => {
  if (current.status_id !== assigned || booking.status_id === assigned) return;
  if (isInFront(booking, 'editBooking', 'editConveyingService', 'editTextTranslation'))
    Router.refresh({ booking: current, key: 'accepted' });
  throw userError(get('ACCEPTED_MEANWHILE'));
};

export const buildOrder = (
  change: BookingChange,
  { files, ...topics }: Fields,
  current: Booking,
) => {
  ensureNotAccepted(change, current);
  return change.orderOf(current, topics, filesToAdd(current, files));
};

const changedTopics = (before: Topics, after: Topics): Topics =>
  Object.fromEntries(
    Object.entries(after).filter(([title, values]) => !equal(values, before[title])),
  );

type CurrentRecord = { current: Booking } & ReturnType<typeof filesToRemove>;

/**
 * Prepares a change for `reconcile`, which merges it with other users' changes. `added` contains
 * the new files: the uploaded ones to save the change, or the picked ones to preview it.
 */
export const bookingUpdate = (change: BookingChange, added = change.files): Change<Fields> => {
  const { booking, formId, topics, base, topicsOf, documentsToRemove: removed = [] } = change;
  return {
    key: ['booking', booking.id, formId],
    desired: { ...topics, files: { added, removed } },
    base: { ...base, files: { added: [], removed: [] } },
    async fetchCurrent({ files }, attempts) {
      const current = { ...booking, ...(await BookingApi.getBookingById(booking.id)) };
      if (isCancelled(current)) throw userError(get('BOOKING_NOT_AVAILABLE'));
      const { documents, attachments } = filesToRemove(current, files, attempts);
      const isSaved = ![...filesToAdd(current, files), ...documents, ...attachments].length;
      return {
        ...topicsOf(current),
        files: isSaved ? files : WRITE_ONLY,
        record: { current, documents, attachments },
      };
    },
    async send(fields, { current, documents, attachments }: CurrentRecord) {
      const order = buildOrder(change, fields, current);
      await forgetUploadsIfRejected(change.files, () => BookingApi.updateBooking(order));
      // Delete files last: if the server rejects the other changes, the files must stay.
      const translationId = current.text_translation?.id;
      for (const { id } of documents)
        await BookingApi.deleteAttachment({ booking_id: translationId!, file_id: id });
      const messageId = current.messages?.id;
      for (const { id } of attachments)
        await BookingApi.deleteMessageAttachment({ messageId: messageId!, fileId: id });
    },
    describeConflict: ({ files: _files, ...theirs }) =>
      change.describe(changedTopics(base, theirs as Topics)),
  };
};
