import { StyleSheet } from 'react-native';
import { FormPage, LightBoxModal, SceneFrame, StrongButton, Text } from '@/components';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { readContract } from '@/store/bookings/contract';
import { useStore } from '@/store/kit/useStore';
import { OrderSpinner } from '../parts/OrderSpinner';
import { faxOf, type ConfirmationProps } from './confirmationForm';
import { ContractFields } from './ContractFields';
import { RecipientFields } from './RecipientFields';
import { usePlaceOrder } from './usePlaceOrder';

/** The confirmation screen for messages, with only recipients and references. */
export function ConveyingServiceConfirmation(props: ConfirmationProps) {
  const hasFax = useStore(({ user }) => faxOf(user.userDetails)?.enabled === true);
  const { form, status, submit } = usePlaceOrder(props, hasFax ? 'fax' : 'email');
  const { status: validationStatus, message, booking_field } = props.validationResponse;
  return (
    <LightBoxModal>
      <SceneFrame title="BOOKING_CONFIRMATION" isSending={status === 'sending'}>
        <FormPage
          form={form}
          onSubmit={submit}
          renderButtons={(button) => (
            <StrongButton noMargin title={get('BOOK')} disabled={status !== 'idle'} {...button} />
          )}
        >
          {validationStatus === 'warning' && !!message && (
            <Text role="alert" style={styles.warning}>
              {message}
            </Text>
          )}
          <RecipientFields form={form} hasSms={false} />
          <ContractFields
            form={form}
            contract={readContract(booking_field)}
            placeholders={{
              booker_name: get('BOOKER_NAME_PLACEHOLDER'),
              reference: booking_field?.reference_placeholder || get('REFERENCE_PLACEHOLDER'),
              staff_name: get('STAFF_NAME_PLACEHOLDER'),
            }}
          />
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
