/*
 * Confirms a conveyed message in a light box, with fewer fields than a full confirmation needs.
 * The form is opened once from the booking, the validation response and the signed-in user, and
 * `useSubmit` sends it. While `disableSubmit` is set in that form the button is disabled; a failed
 * order clears it again.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { Button, SceneFrame, LightBoxModal, Text } from '@/components';
import { AppStore } from '@/core/appStore';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { Channels } from '../confirmation/Channels';
import { readContract } from '../confirmation/contract';
import { ContractFields } from '../confirmation/ContractFields';
import { openConfirmation, type ConfirmationProps } from '../confirmation/fields';
import { useSubmit } from '../confirmation/useSubmit';
import { FormPage } from '../details/FormPage';
import { useField } from '../parts/formRecord';
import { OrderSpinner } from '../parts/OrderSpinner';

type Props = Pick<ConfirmationProps, 'booking' | 'validationResponse'>;

/** The short way to confirm that a message is conveyed: whom to tell, and by which names. */
export function ConveyingServiceConfirmation({ booking, validationResponse }: Props) {
  // There is no `advanceBooking` here, so `useSubmit` falls back to an empty object. The order is
  // therefore neither collected nor multiple nor recurring, and is sent as a single booking.
  const order = { booking, validationResponse };
  const [form] = useState(() => openConfirmation(order, AppStore.getState().user.userDetails));
  // The field is subscribed to, because `submit` changes the form without rendering this component
  // itself.
  const isSent = useField(form, (fields) => fields.disableSubmit);
  const submit = useSubmit(order, form);
  // A message is shown only together with the status "warning"; with another status it is ignored.
  const { status, message, booking_field } = validationResponse;
  return (
    <LightBoxModal>
      <SceneFrame title="BOOKING_CONFIRMATION">
        <FormPage
          form={form}
          onSubmit={submit}
          renderButtons={({ disabled, onPress }) => (
            <Button
              round
              noMargin
              title={get('BOOK')}
              size="large"
              textColor="light"
              disabled={disabled || isSent}
              onPress={onPress}
            />
          )}
        >
          {status === 'warning' && !!message && (
            <Text role="alert" style={styles.warning}>
              {message}
            </Text>
          )}
          <Channels form={form} />
          <ContractFields form={form} contract={readContract(booking_field)} />
        </FormPage>
        <OrderSpinner />
      </SceneFrame>
    </LightBoxModal>
  );
}

const styles = StyleSheet.create({
  warning: {
    margin: 20,
    marginBottom: 0,
    padding: 12,
    borderRadius: 10,
    color: theme.colors.dusky,
    backgroundColor: theme.colors.lightGrey,
  },
});
