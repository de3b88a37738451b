import { useEffect, useState } from 'react';
import { ignoreDoubleTap, SceneFrame, Spinner, useField } from '@/components';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { pushHistoryEntry } from '@/platform/backKey';
import { canSignIn } from '@/store/session/tokens';
import { CustomerTypeService } from '@/store/user/customerTypes';
import { UserService } from '@/store/user/service';
import { emptyInvoiceForm, toInvoiceRequest, type InvoiceFields } from './invoiceForm';
import { AccountPage, OrganisationPage, type Warning } from './invoicePages';
import { leaveForm, usePersistedForm, type PersistedForm } from './persistedForm';
import { useChoices } from './useChoices';
import { useFormSubmit } from './useFormSubmit';

/** The delay before the success message, so that the spinner has closed. */
const SUCCESS_DELAY_MS = 1000;

const showSuccess = () =>
  showAlert(get('APP_NAME'), get('SUCCESS_REGISTRATION'), [
    { text: get('OK'), onPress: () => Router.open('login') },
  ]);

/** Registers a customer who pays by invoice. */
export function RegistrationInvoice() {
  const form = usePersistedForm({
    scene: 'registrationInvoice',
    defaults: emptyInvoiceForm,
    unsavedFields: ['password', 'confirmPassword'],
  });
  const back = () => (form?.get().step === 2 ? form.set({ step: 1 }) : leaveForm());
  return (
    <SceneFrame title="REGISTER" hideUrgentInfoBox hideChatBar onPressedBack={back}>
      {form && <Steps form={form} />}
    </SceneFrame>
  );
}

function Steps({ form }: { form: PersistedForm<InvoiceFields> }) {
  const step = useField(form, (fields) => fields.step);
  useEffect(ignoreDoubleTap, [step]);
  const [types, loadTypes] = useChoices(CustomerTypeService.getAll, 0);
  const [warning, setWarning] = useState<Warning>();
  const { isSending, send } = useFormSubmit();

  const submit = () => {
    const fields = form.get();
    if (fields.password !== fields.confirmPassword)
      return setWarning({ text: get('ERROR_PASSWORD_CONFIRMATION'), isAboutPasswords: true });
    if (!fields.hasAgreed) return setWarning({ text: get('ERROR_DIDNT_AGGREE_ON_TERMS') });
    const customer = toInvoiceRequest(fields);
    void send(() => UserService.register(customer), {
      wasSaved: () => canSignIn(customer.email, customer.password),
      request: customer,
      onDone() {
        form.forget();
        setTimeout(showSuccess, SUCCESS_DELAY_MS);
      },
      onFailure: ({ message }) => setWarning(message ? { text: message } : undefined),
    });
  };

  const openAccountPage = () => {
    form.set({ step: 2 });
    pushHistoryEntry();
  };
  const page = { form, warning, clearWarning: () => setWarning(undefined) };
  return (
    <>
      {step === 1 ? (
        <OrganisationPage {...page} onNext={openAccountPage} />
      ) : (
        <AccountPage
          {...page}
          types={types}
          onOpenTypes={loadTypes}
          onBack={() => form.set({ step: 1 })}
          onNext={submit}
        />
      )}
      <Spinner visible={isSending} />
    </>
  );
}
