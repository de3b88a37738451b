import { useEffect, useRef, useState } from 'react';
import { EmptyState, SceneFrame, Spinner } from '@/components';
import { hasFields } from '@/core/hasFields';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import {
  isRejectedByServer,
  recordsIn,
  settled,
  showMessage,
  showMessageDelayed,
  useLoaded,
} from '@/store/kit';
import { UserService } from '@/store/user/service';
import {
  toCustomerRequest,
  emptyCustomer,
  type CustomerFields,
  type NamedRecord,
} from './customer';
import { forgetOpenForm, usePersistedForm, useFormSubmit, type PersistedForm } from './form';
import { Step1, Step2a, Step2b, Step2c } from './steps';

const scene = 'customerRegistration';

type Props = {
  /** From the mailed link. Without it, the form only asks for the e-mail address. */
  token?: string;
};

/**
 * Registers an employee of an organisation as a customer: first their e-mail address, then, through
 * the link that is mailed to it, everything else.
 */
export function CustomerRegistration({ token }: Props) {
  // The scene stays mounted after the registration, and a link works only once.
  const [usedToken, setUsedToken] = useState<string>();
  const previousStep = useRef<() => void>(undefined);
  const back = () => {
    if (previousStep.current) return previousStep.current();
    forgetOpenForm();
    Router.pop();
  };
  return (
    <SceneFrame hideUrgentInfoBox hideChatBar onPressedBack={back}>
      {token && token !== usedToken ? (
        <LinkRegistration
          key={token}
          token={token}
          onDone={() => setUsedToken(token)}
          onStepChange={(goBack) => void (previousStep.current = goBack)}
        />
      ) : (
        <EmailStep />
      )}
    </SceneFrame>
  );
}

const noAddress = { email: '' };

function EmailStep() {
  const form = usePersistedForm({ scene, defaults: noAddress });
  const { isSending, send } = useFormSubmit();
  if (!form) return null;

  const submit = () =>
    send(
      () => UserService.sendVerificationEmail({ email: form.get().email.trim(), error: false }),
      {
        onDone() {
          form.forget();
          showMessageDelayed(
            'success',
            'Vänligen följ länken som skickats till din e-postadress för att slutföra registreringen',
          );
        },
      },
    );
  return (
    <>
      <Step1 form={form} onNext={submit} />
      <Spinner visible={isSending} />
    </>
  );
}

/** Loads the municipalities that match the link's e-mail address. Throws if the list is damaged. */
const loadMunicipalities = async (token: string): Promise<NamedRecord[]> => {
  const answer = await UserService.verifyToken(token);
  const ids = hasFields(answer) ? answer.municipality_ids : undefined;
  return recordsIn<NamedRecord>((typeof ids === 'string' ? JSON.parse(ids) : ids) ?? []);
};

/** A link works only once: the server rejects it after the registration. */
const isLinkUsed = async (token: string) => {
  const settling = await settled(UserService.verifyToken)(token);
  if (settling.ok || isRejectedByServer(settling.failure)) return !settling.ok;
  throw settling.failure;
};

type LinkRegistrationProps = {
  token: string;
  onDone: () => void;
  /** Called at each step with a function that goes back one step. Undefined at the first. */
  onStepChange: (goBack?: () => void) => void;
};

function LinkRegistration({ token, ...callbacks }: LinkRegistrationProps) {
  const form = usePersistedForm({
    scene,
    token,
    defaults: emptyCustomer,
    unsavedFields: ['password', 'confirmPassword'],
  });
  const {
    answer: municipalities,
    failure,
    askAgain,
  } = useLoaded(
    () => loadMunicipalities(token),
    token,
    ({ message }) => showMessage('warning', message),
  );
  if (failure) return <EmptyState text={failure.message} onPress={askAgain} />;
  if (!form || !municipalities) return <Spinner visible />;
  return <Steps form={form} municipalities={municipalities} token={token} {...callbacks} />;
}

type StepsProps = LinkRegistrationProps & {
  form: PersistedForm<CustomerFields>;
  municipalities: NamedRecord[];
};

function Steps({ form, municipalities, token, onDone, onStepChange }: StepsProps) {
  const { isSending, send } = useFormSubmit();
  // A restored form starts with the password, which isn't stored.
  const [currPage, setPage] = useState(() => (municipalities.length && !form.get().name ? 1 : 2));
  const goTo = (page: number) => () => setPage(page);
  const goBack = currPage > (municipalities.length ? 1 : 2) ? goTo(currPage - 1) : undefined;
  useEffect(() => {
    onStepChange(goBack);
    return () => onStepChange();
  });

  const create = () => {
    const customer = toCustomerRequest(form.get(), token);
    return send(() => UserService.createCustomer(customer), {
      wasSaved: () => isLinkUsed(token),
      request: customer,
      onDone() {
        form.forget();
        onDone();
        showMessageDelayed('success', get('SUCCESS'));
      },
    });
  };
  return (
    <>
      {currPage === 1 && <Step2a form={form} municipalities={municipalities} onNext={goTo(2)} />}
      {currPage === 2 && <Step2b form={form} onNext={goTo(3)} onBack={goBack} />}
      {currPage === 3 && <Step2c form={form} onNext={create} onBack={goBack} />}
      <Spinner visible={isSending} />
    </>
  );
}
