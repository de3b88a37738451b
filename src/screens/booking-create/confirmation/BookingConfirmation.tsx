import { useEffect, useRef, useState } from 'react';
import { ScrollView, StyleSheet, type ScrollViewInstance } from 'react-native';
import { Button, DashboardContainer, Spinner, column } from '@/components';
import { AppStore } from '@/core/appStore';
import { get } from '@/i18n';
import { module as bookings } from '@/store/bookings';
import { useActions, useStore } from '@/store/kit/useStore';
import { Group } from '../details/Group';
import { MessageField, NewFiles } from '../details/MessageFields';
import { showFirst } from '../details/showFirst';
import { useField } from '../parts/formRecord';
import { SubmitBar } from '../parts/SubmitBar';
import { Channels } from './Channels';
import { readContract } from './contract';
import { ContractFields } from './ContractFields';
import { openConfirmation, type ConfirmationForm, type ConfirmationProps } from './fields';
import { Meeting } from './Meeting';
import { Questions } from './Questions';
import { Summary } from './Summary';
import { useSubmit } from './useSubmit';

/** The last step of an order: what else the agency has to know, and whom it tells. */
export function BookingConfirmation(props: ConfirmationProps & { title?: string }) {
  const { booking, validationResponse, advanceBooking, title = 'BOOKING_CONFIRMATION' } = props;
  const [form] = useState(() => openConfirmation(props, AppStore.getState().user.userDetails));
  const contract = readContract(validationResponse.booking_field);
  const page = useRef<ScrollViewInstance>(null);
  const isBusy = useStore((state) => state.bookings.loading);

  const { getEmailsConfirmation, setLoading } = useActions(bookings);
  useEffect(() => {
    getEmailsConfirmation();
    return () => void setLoading(false);
  }, [getEmailsConfirmation, setLoading]);

  const submit = useSubmit(props, form, () => showFirst(form, page.current));

  return (
    <DashboardContainer showHeaderBar title={title}>
      <ScrollView
        ref={page}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.page}
      >
        <Summary {...props} />
        <Questions {...props} form={form} />
        <Meeting form={form} type={booking.type} contract={contract} />
        <ContractFields form={form} contract={contract} />
        {booking.type !== 'text_translation' && (
          <Group form={form}>
            {!booking.message && <MessageField form={form} />}
            {booking.type !== 'convey' && <NewFiles form={form} />}
          </Group>
        )}
        <Channels form={form} />
      </ScrollView>
      <Order form={form} isAdd={!!advanceBooking?.isAdd} submit={submit} />
      <Spinner visible={isBusy} />
    </DashboardContainer>
  );
}

type OrderProps = { form: ConfirmationForm; isAdd: boolean; submit: () => void };

function Order({ form, isAdd, submit }: OrderProps) {
  const isReady = useField(
    form,
    (fields) => !fields.disableSubmit && form.missingIn(fields).length === 0,
  );
  return (
    <SubmitBar isComplete={isReady} sayMissing={submit}>
      <Button
        title={isAdd ? 'Add' : get('CREATE_NEW_BOOKING')}
        size="large"
        textColor="light"
        disabled={!isReady}
        onPress={submit}
      />
    </SubmitBar>
  );
}

const styles = StyleSheet.create({
  page: { ...column, paddingBottom: 16 },
});
