import { useEffect, useEffectEvent, useSyncExternalStore, type ComponentType } from 'react';
import { LoadFailure, SceneFrame, UploadSpinner, useDraft } from '@/components';
import { BookingStatus, BookingType } from '@/core/constants';
import { uploads } from '@/core/http/uploads';
import { get } from '@/i18n';
import { useFullBooking } from '@/screens/bookings/useFullBooking';
import { bookings } from '@/store/bookings';
import type { Booking } from '@/store/bookings/records';
import { BookingApi } from '@/store/bookings/services';
import { settled, showMessage } from '@/store/kit';
import { useActions, useStore } from '@/store/kit/useStore';
import type { OrderFields, OrderForm } from '../parts/order';
import type { FormMapping } from './formMapping';
import { undoLockedEdits } from './undoLockedEdits';

export type EditProps = {
  /** The booking from a list, which lacks some of its fields. */
  booking: Booking;
};

type Props<Fields extends OrderFields> = EditProps & {
  mapping: FormMapping<Fields>;
  createForm: (booking: Booking) => OrderForm<Fields>;
  Form: ComponentType<{ booking: Booking; form: OrderForm<Fields> }>;
};

const fetchCancellationRule = settled(BookingApi.getInvoiceLcr);

/**
 * Loads the late-cancellation rule, which only accepted bookings have. Text translations don't need
 * the rule: once they are accepted, only their recipients can be changed.
 */
const loadCancellationRule = async ({ id, status_id, type }: Booking) => {
  if (status_id !== BookingStatus.assigned || type === BookingType.textTranslations) return null;
  const rule = await fetchCancellationRule(id);
  if (rule.ok) return rule.data;
  // These HTTP errors mean that the booking has no cancellation rule.
  if ([403, 404, 422].includes(rule.failure.status)) return null;
  throw rule.failure;
};

const isUploading = () => uploads.percent() !== undefined;

/**
 * Loads the booking with all its fields, as lists leave out some, and shows the form to edit it.
 */
export function EditFrame<Fields extends OrderFields>({
  booking: listed,
  ...formProps
}: Props<Fields>) {
  const { booking, failure, reload } = useFullBooking(listed, loadCancellationRule);
  const isBusy = useStore((state) => state.bookings.loading);
  // The user may leave during an upload, which can take long, but not while the form is saved.
  const canLeave = useSyncExternalStore(uploads.subscribe, isUploading);
  const { getEmailsConfirmation } = useActions(bookings);
  useEffect(() => void getEmailsConfirmation(), [getEmailsConfirmation]);

  return (
    <SceneFrame isSending={isBusy && !!booking && !canLeave}>
      {booking && <LoadedForm booking={booking} isSending={isBusy} {...formProps} />}
      <LoadFailure reason={failure} onRetry={reload} />
      <UploadSpinner visible={isBusy || (!booking && failure === undefined)} />
    </SceneFrame>
  );
}

function LoadedForm<Fields extends OrderFields>({
  booking,
  isSending,
  mapping,
  createForm,
  Form,
}: Props<Fields> & { isSending: boolean }) {
  const { form } = useDraft(`edit ${booking.id}`, () => createForm(booking), {
    // Keep the draft while the change is being sent: if an upload fails after the user has gone
    // back, they can try again.
    isKeptOnBack: isSending,
  });
  // If an interpreter has accepted the booking since the draft was edited, undo the edits that are
  // no longer possible.
  const undoEdits = useEffectEvent(() => {
    const what = undoLockedEdits(mapping, booking, form);
    if (what) showMessage('warning', get('EDITS_NO_LONGER_POSSIBLE', { what }));
  });
  useEffect(() => undoEdits(), []);
  return <Form booking={booking} form={form} />;
}
