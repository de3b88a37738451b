import { useEffect, useRef, useState } from 'react';
import { EmptyState, ignoreDoubleTap, SceneFrame, Spinner } from '@/components';
import { AppStore } from '@/core/appStore';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { pushHistoryEntry } from '@/platform/backKey';
import {
  isRejectedByServer,
  recordsIn,
  showMessage,
  showMessageDelayed,
  useLoaded,
} from '@/store/kit';
import { canSignIn } from '@/store/session/tokens';
import { UserService } from '@/store/user/service';
import {
  toCustomerRequest,
  emptyCustomer,
  type CustomerFields,
  type NamedRecord,
} from './customer';
import { Step1, Step2a, Step2b } from './customerSteps';
import { leaveForm, usePersistedForm, type PersistedForm } from './persistedForm';
import { Step2c } from './Step2c';
import { useFormSubmit } from './useFormSubmit';

const scene = 'customerRegistration';

type Props = {
  /** The token of the mailed link. Without it, the form only asks for the e-mail address. */
  token?: string;
};

/**
 * Registers an employee of an organisation. A link that is mailed to them opens the rest of the
 * form.
 */
export function CustomerRegistration({ token }: Props) {
  // A link works only once: after the registration, show the form for the e-mail address again.
  const [usedToken, setUsedToken] = useState<string>();
  const previousStep = useRef<() => void>(undefined);
  const back = () => (previousStep.current ?? leaveForm)();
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

/** If a colleague is signed in on this device, the new customer is added as another account. */
const openLogin = () => Router.open(AppStore.getState().user.isSignedIn ? 'addAccount' : 'login');

function EmailStep({ wasLinkRejected = false }) {
  const form = usePersistedForm({ scene, defaults: noAddress });
  const { isSending, send } = useFormSubmit();
  const [wasRejected, setRejected] = useState(wasLinkRejected);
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
        onFailure(failure) {
          setRejected(isRejectedByServer(failure));
          showMessage('warning', failure.message);
        },
      },
    );
  return (
    <>
      <Step1
        form={form}
        onNext={() => void submit()}
        // Offer to sign in after a rejection: the e-mail address may belong to an existing account.
        onLogin={wasRejected ? openLogin : undefined}
      />
      <Spinner visible={isSending} />
    </>
  );
}

/** The invited email address, and the municipalities that the customer can choose from. */
type Invitation = { email?: string; municipalities: NamedRecord[] };

/** Throws if the server's list of municipalities isn't valid JSON. */
const loadInvitation = async (token: string): Promise<Invitation> => {
  const { email, municipality_ids: ids } = (await UserService.verifyToken(token)) ?? {};
  const municipalities = typeof ids === 'string' ? JSON.parse(ids) : ids;
  return { email, municipalities: recordsIn<NamedRecord>(municipalities ?? []) };
};

type LinkRegistrationProps = {
  token: string;
  onDone: () => void;
  /** Reports the function that goes back one step, or undefined at the first step. */
  onStepChange: (goBack?: () => void) => void;
};

function LinkRegistration(props: LinkRegistrationProps) {
  const { token } = props;
  const {
    data: invitation,
    failure,
    reload,
  } = useLoaded(
    () => loadInvitation(token),
    token,
    ({ message }) => showMessage('warning', message),
  );
  // The server rejects links that have expired or were used already.
  if (isRejectedByServer(failure)) return <EmailStep wasLinkRejected />;
  if (failure) return <EmptyState text={failure.message} onPress={reload} />;
  return invitation ? <Steps {...props} {...invitation} /> : <Spinner visible />;
}

function Steps(props: LinkRegistrationProps & Invitation) {
  const form = usePersistedForm({
    scene,
    token: props.token,
    defaults: emptyCustomer,
    unsavedFields: ['password', 'confirmPassword'],
  });
  return form ? <CurrentStep {...props} form={form} /> : <Spinner visible />;
}

type StepProps = LinkRegistrationProps & Invitation & { form: PersistedForm<CustomerFields> };

function CurrentStep({ form, email, municipalities, token, onDone, onStepChange }: StepProps) {
  const { isSending, send } = useFormSubmit();
  const [hasFailed, setFailed] = useState(false);
  // A restored form starts at the second page, with the passwords: they aren't stored, so the user
  // has to enter them again.
  const [currPage, setPage] = useState(() => (municipalities.length && !form.get().name ? 1 : 2));
  useEffect(ignoreDoubleTap, [currPage]);
  const goNext = () => {
    setPage(currPage + 1);
    pushHistoryEntry();
  };
  const isFirst = currPage === (municipalities.length ? 1 : 2);
  const goBack = isFirst ? undefined : () => setPage(currPage - 1);
  useEffect(() => {
    onStepChange(goBack);
    return () => onStepChange();
  });

  const create = async () => {
    const customer = toCustomerRequest(form.get(), token);
    const isClosed = await send(() => UserService.createCustomer(customer), {
      wasSaved: async () => !!email && canSignIn(email, customer.password),
      request: customer,
      onDone() {
        form.forget();
        onDone();
        showMessageDelayed('success', get('SUCCESS'));
      },
      onFailure({ message }) {
        setFailed(true);
        showMessage('warning', message);
      },
    });
    if (isClosed) openLogin();
  };
  return (
    <>
      {currPage === 1 && <Step2a form={form} municipalities={municipalities} onNext={goNext} />}
      {currPage === 2 && <Step2b form={form} onNext={goNext} onBack={goBack} />}
      {currPage === 3 && (
        <Step2c
          form={form}
          onNext={() => void create()}
          onBack={goBack}
          // The account may exist: the response was lost, or the customer has registered before.
          onLogin={hasFailed ? openLogin : undefined}
        />
      )}
      <Spinner visible={isSending} />
    </>
  );
}
