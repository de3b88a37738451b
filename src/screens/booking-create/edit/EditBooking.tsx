import { useEffect, useState } from 'react';
import { FormButtons } from '@/components';
import { getInfo } from '@/core/appHelpers';
import { get } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import { useActions } from '@/store/kit/useStore';
import { translators } from '@/store/translators';
import { FormPage } from '../details/FormPage';
import { Group } from '../details/Group';
import { MeetingLink } from '../details/MeetingLink';
import { MessageField, NewFiles } from '../details/MessageFields';
import { PlaceFields } from '../details/PlaceFields';
import { RecipientField } from '../details/RecipientField';
import { useField } from '../parts/formRecord';
import { CountryRows } from './CountryRows';
import { showsCity, showsPlace, isOpen, openEdit, type EditForm } from './fields';
import { EditFrame } from './EditFrame';
import { ReferenceFields } from './ReferenceFields';
import { StoredFiles } from './StoredFiles';
import { useSave } from './useSave';
import { WhomAndWhen } from './WhomAndWhen';

type Props = { booking: Booking };

/** Changes a booking that was ordered before. */
export function EditBooking({ booking }: Props) {
  const { getTranslatorLevels } = useActions(translators);
  useEffect(() => {
    if (getInfo('BOOK_SPECIFIC_LEVEL')) getTranslatorLevels();
  }, [getTranslatorLevels]);
  return (
    <EditFrame listed={booking} renderForm={(whole) => <Form key={whole.id} booking={whole} />} />
  );
}

function Form({ booking }: { booking: Booking }) {
  const [form] = useState(() => openEdit(booking));
  const save = useSave(booking, form);
  return (
    <FormPage
      form={form}
      onSubmit={save}
      renderButtons={(button) => <FormButtons title="SAVE" {...button} />}
    >
      {isOpen(booking) && <WhomAndWhen booking={booking} form={form} />}
      <CountryRows form={form} />
      <Meeting booking={booking} form={form} />
      <ReferenceFields booking={booking} form={form} />
      <Group form={form}>
        <MessageField form={form} />
        <NewFiles form={form} />
        <StoredFiles booking={booking} form={form} />
      </Group>
      {!!form.get().selectedNotificationType && (
        <Group form={form} holds={['emails', 'fax', 'sms']} title={get('CONFIRMATION')}>
          <RecipientField form={form} />
        </Group>
      )}
    </FormPage>
  );
}

/** Where to meet: of the type as it is chosen now. */
function Meeting({ booking, form }: { booking: Booking; form: EditForm }) {
  const type = useField(form, (fields) => fields.type);
  const isClinic = useField(form, (fields) => fields.skypeBookingVideoApp === 'clinic');
  return (
    <>
      {type === 'video_skype' && (isClinic || isOpen(booking)) && (
        <Group form={form} holds={['skypeBookingVideoApp', 'videoUrl']}>
          <MeetingLink form={form} />
        </Group>
      )}
      {showsPlace(booking, type) && (
        <Group form={form} holds={['address', 'city']}>
          <PlaceFields form={form} hasCity={showsCity(booking, type)} />
        </Group>
      )}
    </>
  );
}
