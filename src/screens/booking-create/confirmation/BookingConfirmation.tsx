import { useEffect, useState } from 'react';
import { Button, SceneFrame } from '@/components';
import { AppStore } from '@/core/appStore';
import { get } from '@/i18n';
import { bookings } from '@/store/bookings';
import { useActions } from '@/store/kit/useStore';
import { FormPage } from '../details/FormPage';
import { Group } from '../details/Group';
import { MessageField, NewFiles } from '../details/MessageFields';
import { useField } from '../parts/formRecord';
import { OrderSpinner } from '../parts/OrderSpinner';
import { Channels } from './Channels';
import { readContract } from './contract';
import { ContractFields } from './ContractFields';
import { openConfirmation, type ConfirmationProps } from './fields';
import { Meeting } from './Meeting';
import { PriceEstimate } from './PriceEstimate';
import { Questions } from './Questions';
import { Summary } from './Summary';
import { useSubmit } from './useSubmit';

/** The last step of an order: what else the agency has to know, and whom it tells. */
export function BookingConfirmation(props: ConfirmationProps) {
  const { booking, validationResponse, advanceBooking } = props;
  const [form] = useState(() => openConfirmation(props, AppStore.getState().user.userDetails));
  const isSent = useField(form, (fields) => fields.disableSubmit);
  const contract = readContract(validationResponse.booking_field);
  const { getEmailsConfirmation } = useActions(bookings);
  useEffect(() => void getEmailsConfirmation(), [getEmailsConfirmation]);
  const submit = useSubmit(props, form);

  return (
    <SceneFrame>
      <FormPage
        form={form}
        onSubmit={submit}
        renderButtons={({ disabled, onPress }) => (
          <Button
            round
            noMargin
            title={advanceBooking?.isAdd ? 'Add' : get('CREATE_NEW_BOOKING')}
            size="large"
            textColor="light"
            disabled={disabled || isSent}
            onPress={onPress}
          />
        )}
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
        {booking.type === 'text_translation' &&
          !!(booking.is_asking_price || booking.is_auto_price_enabled) && (
            <Group form={form}>
              <PriceEstimate booking={booking} />
            </Group>
          )}
        <Channels form={form} />
      </FormPage>
      <OrderSpinner />
    </SceneFrame>
  );
}
