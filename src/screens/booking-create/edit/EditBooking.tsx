import { useEffect, useRef, useState } from 'react';
import { ScrollView, StyleSheet, type ScrollViewInstance } from 'react-native';
import { DashboardContainer, Spinner } from '@/components';
import { getInfo } from '@/core/appHelpers';
import { BookingStatus } from '@/core/constants';
import { get } from '@/i18n';
import { FormButtons } from '@/screens/reporting/FormButtons';
import { module as bookings } from '@/store/bookings';
import type { Booking } from '@/store/bookings/records';
import { useActions, useStore } from '@/store/kit/useStore';
import { module as translators } from '@/store/translators';
import { EntryField } from '../details/EntryField';
import { TypedField } from '../details/Field';
import { Group } from '../details/Group';
import { LoadFailure } from '../details/LoadFailure';
import { MeetingLink } from '../details/MeetingLink';
import { MessageField, NewFiles } from '../details/MessageFields';
import { PlaceFields } from '../details/PlaceFields';
import { RecipientField } from '../details/RecipientField';
import { showFirst } from '../details/showFirst';
import { useField } from '../parts/formRecord';
import { SubmitBar } from '../parts/SubmitBar';
import { CountryRows } from './CountryRows';
import {
  hasAdditionalField,
  showsCity,
  showsPlace,
  isOpen,
  openEdit,
  type EditForm,
} from './fields';
import { StoredFiles } from './StoredFiles';
import { useSave } from './useSave';
import { useWholeBooking } from '../details/useWholeBooking';
import { WhomAndWhen } from './WhomAndWhen';

type Props = { booking: Booking; title?: string };

/** Changes a booking that was ordered before. */
export function EditBooking({ booking: listed, title = 'EDIT' }: Props) {
  const { booking, failure, load } = useWholeBooking(listed);
  const isBusy = useStore((state) => state.bookings.loading);
  const { getBookingLcr, getEmailsConfirmation } = useActions(bookings);
  const { getTranslatorLevels } = useActions(translators);
  const { id, status_id } = listed;
  useEffect(() => {
    getEmailsConfirmation();
    if (status_id === BookingStatus.assigned) getBookingLcr(id);
    if (getInfo('BOOK_SPECIFIC_LEVEL')) getTranslatorLevels();
  }, [id, status_id, getBookingLcr, getEmailsConfirmation, getTranslatorLevels]);

  return (
    <DashboardContainer showHeaderBar title={title}>
      {booking && <Form key={booking.id} booking={booking} />}
      <LoadFailure reason={failure} onRetry={load} />
      <Spinner visible={isBusy || (!booking && failure === undefined)} />
    </DashboardContainer>
  );
}

function Form({ booking }: { booking: Booking }) {
  const [form] = useState(() => openEdit(booking));
  const page = useRef<ScrollViewInstance>(null);
  const save = useSave(booking, form, () => showFirst(form, page.current));
  // What is locked shows it as soon as the rules are known.
  useStore((state) => state.bookings.lateCanelationRules);
  return (
    <>
      <ScrollView
        ref={page}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.page}
      >
        {isOpen(booking) && <WhomAndWhen booking={booking} form={form} />}
        <CountryRows form={form} />
        <Meeting booking={booking} form={form} />
        <Group form={form} holds={['additionalField']}>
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
        </Group>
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
      </ScrollView>
      <Buttons form={form} save={save} />
    </>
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

function Buttons({ form, save }: { form: EditForm; save: () => void }) {
  const isComplete = useField(form, (fields) => form.missingIn(fields).length === 0);
  return (
    <SubmitBar isComplete={isComplete} sayMissing={save}>
      <FormButtons title="SAVE" disabled={!isComplete} onPress={save} />
    </SubmitBar>
  );
}

const styles = StyleSheet.create({
  page: { width: '100%', maxWidth: 640, alignSelf: 'center', paddingBottom: 16 },
});
