/*
 * Edits an ordered message in a form that opens once the frame supplies the whole booking. Saving
 * checks the recipient's number, builds the change from the booking, the current fields and the
 * signed-in user, and dispatches it. The form lives as long as its component is mounted, so it is
 * the `key` that ties it to one booking.
 */
import { useState } from 'react';
import { FormButtons } from '@/components';
import { AppStore } from '@/core/appStore';
import { CrashReporter } from '@/core/crashReporter';
import { get } from '@/i18n';
import { bookings } from '@/store/bookings';
import type { Booking } from '@/store/bookings/records';
import { useActions } from '@/store/kit/useStore';
import { TypedField } from '../details/Field';
import { refusesNumber } from '../details/form';
import { FormPage } from '../details/FormPage';
import { Group } from '../details/Group';
import { NewFiles } from '../details/MessageFields';
import { RecipientField } from '../details/RecipientField';
import { EditFrame } from '../edit/EditFrame';
import { ReferenceFields } from '../edit/ReferenceFields';
import { StoredFiles } from '../edit/StoredFiles';
import { changeOf, openMessage } from './fields';
import { MessageRows } from './MessageRows';

/** Changes a message that was ordered before. */
export const EditConveyingService = ({ booking }: { booking: Booking }) => (
  <EditFrame listed={booking} renderForm={(whole) => <Form key={whole.id} booking={whole} />} />
);

function Form({ booking }: { booking: Booking }) {
  // The initializer runs only on mount. A refreshed booking with the same id therefore leaves the
  // entered text alone, while another id mounts a new form.
  const [form] = useState(() => openMessage(booking));
  const { updateBooking } = useActions(bookings);
  // This is read during rendering without a subscription, so a change of the field does not by
  // itself show or hide the confirmation group.
  const { selectedNotificationType: way } = form.get();

  const save = () => {
    const fields = form.get();
    if (refusesNumber(fields)) return;
    CrashReporter.logScreenWithAction(`Edit Booking - type: convey; Booking#: ${booking.id}`);
    // User and tenant are read at the moment of saving, not when the form was opened.
    const { userDetails, tenant } = AppStore.getState().user;
    updateBooking(changeOf(booking, fields, { id: userDetails?.id, tenant }));
  };

  return (
    <FormPage
      form={form}
      onSubmit={save}
      renderButtons={(button) => <FormButtons title="SAVE" {...button} />}
    >
      <MessageRows form={form} />
      {!!way && (
        <Group form={form} holds={['fax', 'sms']} title={get('CONFIRMATION')}>
          <RecipientField form={form} isRequired={way !== 'email'} />
        </Group>
      )}
      <ReferenceFields booking={booking} form={form} />
      <Group form={form}>
        <TypedField
          multiline
          form={form}
          field="message"
          title={get('MESSAGE_FOR_INTERPRETER')}
          placeholderText={get('WRITE_MESSAGE')}
        />
        <NewFiles form={form} />
        <StoredFiles booking={booking} form={form} />
      </Group>
    </FormPage>
  );
}
