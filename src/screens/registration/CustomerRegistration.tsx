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
import { toCustomerRequest, emptyCustomer, type CustomerFields, type Named } from './customer';
import { forgetOpenForm, usePersistedForm, useFormSubmit, type PersistedForm } from './form';
import { Step1, Step2a, Step2b, Step2c } from './steps';

const scene = 'customerRegistration';

type Props = {
  /** Of the mailed link, without which only the address is asked for. */
  token?: string;
};

/** How somebody of an organisation becomes a customer: by their address first, then by the mailed link. */
export function CustomerRegistration({ token }: Props) {
  // The scene outlives the registration, and the link serves once.
  const [used, setUsed] = useState<string>();
  const earlierStep = useRef<() => void>(undefined);
  const back = () => {
    if (earlierStep.current) return earlierStep.current();
    forgetOpenForm();
    Router.pop();
  };
  return (
    <SceneFrame hideUrgentInfoBox hideChatBar onPressedBack={back}>
      {token && token !== used ? (
        <ByLink
          key={token}
          token={token}
          onDone={() => setUsed(token)}
          onStep={(earlier) => void (earlierStep.current = earlier)}
        />
      ) : (
        <ByAddress />
      )}
    </SceneFrame>
  );
}

const noAddress = { email: '' };

function ByAddress() {
  const form = usePersistedForm({ scene, start: noAddress });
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

/** The municipalities that the address of the link belongs to; a damaged list is as good as no answer. */
const municipalitiesOf = async (token: string): Promise<Named[]> => {
  const answer = await UserService.verifyToken(token);
  const ids = hasFields(answer) ? answer.municipality_ids : undefined;
  return recordsIn<Named>((typeof ids === 'string' ? JSON.parse(ids) : ids) ?? []);
};

/** A link serves once. */
const isUsed = async (token: string) => {
  const settling = await settled(UserService.verifyToken)(token);
  if (settling.ok || isRejectedByServer(settling.failure)) return !settling.ok;
  throw settling.failure;
};

type ByLinkProps = {
  token: string;
  onDone: () => void;
  /** Hears at each step how the one before it is reached. */
  onStep: (earlier?: () => void) => void;
};

function ByLink({ token, ...ends }: ByLinkProps) {
  const form = usePersistedForm({
    scene,
    token,
    start: emptyCustomer,
    secrets: ['password', 'confirmPassword'],
  });
  const {
    answer: municipalities,
    failure,
    askAgain,
  } = useLoaded(
    () => municipalitiesOf(token),
    token,
    ({ message }) => showMessage('warning', message),
  );
  if (failure) return <EmptyState text={failure.message} onPress={askAgain} />;
  if (!form || !municipalities) return <Spinner visible />;
  return <Steps form={form} municipalities={municipalities} token={token} {...ends} />;
}

type StepsProps = ByLinkProps & { form: PersistedForm<CustomerFields>; municipalities: Named[] };

function Steps({ form, municipalities, token, onDone, onStep }: StepsProps) {
  const { isSending, send } = useFormSubmit();
  // Whoever comes back to their form chooses a password anew, and finds the rest as it was.
  const [currPage, setPage] = useState(() => (municipalities.length && !form.get().name ? 1 : 2));
  const goTo = (page: number) => () => setPage(page);
  const earlier = currPage > (municipalities.length ? 1 : 2) ? goTo(currPage - 1) : undefined;
  useEffect(() => {
    onStep(earlier);
    return () => onStep();
  });

  const create = () => {
    const customer = toCustomerRequest(form.get(), token);
    return send(() => UserService.createCustomer(customer), {
      isThere: () => isUsed(token),
      sent: customer,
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
      {currPage === 2 && <Step2b form={form} onNext={goTo(3)} onBack={earlier} />}
      {currPage === 3 && <Step2c form={form} onNext={create} onBack={earlier} />}
      <Spinner visible={isSending} />
    </>
  );
}
