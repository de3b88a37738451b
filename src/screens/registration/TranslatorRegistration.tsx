import { useState } from 'react';
import { EmptyState, FormPage, FieldGroup, SceneFrame, Spinner } from '@/components';
import { isEmailAddress } from '@/core/emailAddress';
import { get } from '@/i18n';
import { recordsIn, showMessageDelayed, useLoaded } from '@/store/kit';
import { TranslatorService, type CandidateField } from '@/store/translators';
import { canSignIn } from '@/store/session/tokens';
import { AnswerField, type Answer, type Answers } from './AnswerField';
import { PageButtons, useFormStep } from './formParts';
import { leaveForm, usePersistedForm, type PersistedForm } from './persistedForm';
import { useFormSubmit } from './useFormSubmit';

const isShown = ({ field }: CandidateField) =>
  field?.is_for_interpreter === true && field.type !== 'generic_layman_certificate';

/**
 * The application form for interpreters. Its questions come from the agency's recruitment system.
 */
export function TranslatorRegistration() {
  const {
    data: fields,
    failure,
    reload,
  } = useLoaded(async () =>
    recordsIn((await TranslatorService.dynamicFields()).candidate_fields).filter(isShown),
  );
  // Remounts the form after it was sent: otherwise the address field would keep its text.
  const [sentCount, setSentCount] = useState(0);

  return (
    <SceneFrame hideUrgentInfoBox hideChatBar onPressedBack={leaveForm}>
      {failure && <EmptyState text={failure.message} onPress={reload} />}
      {fields?.length === 0 && <EmptyState icon="document-outline" text={get('NO_DATA')} />}
      {!!fields?.length && (
        <Application key={sentCount} fields={fields} onDone={() => setSentCount(sentCount + 1)} />
      )}
      <Spinner visible={!fields && !failure} />
    </SceneFrame>
  );
}

const noAnswers: Answers = {};

const isEmpty = (answer: Answer) =>
  !answer ||
  (Array.isArray(answer) && !answer.length) ||
  (typeof answer === 'object' && 'address' in answer && !answer.address);

const isMissingOrInvalid = ({ is_required, field }: CandidateField, answer: Answer) => {
  if (isEmpty(answer)) return is_required;
  // Check the e-mail address: without a valid one, the applicant can't sign in or receive an
  // answer.
  return field.type === 'email' && !isEmailAddress(answer as string);
};

type ApplicationProps = { fields: readonly CandidateField[]; onDone: () => void };

function Application({ fields, onDone }: ApplicationProps) {
  const form = usePersistedForm({
    scene: 'translatorRegistration',
    defaults: noAnswers,
    unsavedFields: fields
      .filter(({ field }) => field.type === 'password')
      .map(({ field }) => field.key),
  });
  return form && <Questions form={form} fields={fields} onDone={onDone} />;
}

function Questions({ form, fields, onDone }: ApplicationProps & { form: PersistedForm<Answers> }) {
  const { isSending, send } = useFormSubmit();
  const page = useFormStep(form, (answers) =>
    fields
      .filter((each) => isMissingOrInvalid(each, answers[each.field.key]))
      .map(({ field }) => field.key),
  );

  const submit = () => {
    const answers = form.get();
    const answerOfType = (type: string) => {
      const question = fields.find(({ field }) => field.type === type);
      return question && (answers[question.field.key] as string | undefined);
    };
    return send(() => TranslatorService.apply(answers), {
      async wasSaved() {
        const email = answerOfType('email');
        const password = answerOfType('password');
        return !!email && !!password && canSignIn(email, password);
      },
      request: answers,
      onDone() {
        form.forget();
        onDone();
        showMessageDelayed('success', get('SUCCESS_REGISTRATION'));
      },
    });
  };
  return (
    <>
      <FormPage
        form={page}
        onSubmit={() => void submit()}
        renderButtons={(button) => <PageButtons title="SUBMIT" {...button} />}
      >
        {fields.map((field) => (
          <FieldGroup key={field.id} form={page} fields={[field.field.key]}>
            <AnswerField form={page} {...field} />
          </FieldGroup>
        ))}
      </FormPage>
      <Spinner visible={isSending} />
    </>
  );
}
