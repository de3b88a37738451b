/*
 * Shows a form in a modal scene, once empty and once as if submitted with fields missing. The form
 * object holds the values; each row subscribes to its own field and writes back with `form.set`.
 * Saving is only simulated: it raises a flag that the frame and the spinner share.
 */
import { useState } from 'react';
import type { Example } from '.';
import {
  chooseOne,
  createForm,
  DayRow,
  FormButtons,
  FormPage,
  FieldGroup,
  FieldAnchor,
  Row,
  SceneFrame,
  Spinner,
  FormTextField,
  LightBoxModal,
  useDraft,
  useField,
  useIsMissing,
  type Form,
  type Option,
} from '@/components';

type Visit = {
  language: Option | null;
  day: string | null;
  reference: string;
  message: string;
};

/**
 * The starting values; a `start` is spread over them, so fields it leaves out stay empty.
 */
const empty: Visit = { language: null, day: null, reference: '', message: '' };

const required = ['language', 'day', 'reference'] as const;
/**
 * Both null and an empty string count as missing. A visit with only a language gives `['day',
 * 'reference']`; `message` may stay empty, as it isn't in the list.
 */
const missingIn = (visit: Visit) => required.filter((field) => !visit[field]);

/** An example of a form that opens over other screens. Real forms take their texts from `get`. */
function VisitForm({ start }: { start?: Partial<Visit> }) {
  // The two examples name their drafts differently, since both can be on the same page.
  const { form } = useDraft(start ? 'incomplete visit' : 'visit', () => {
    const opened = createForm({ ...empty, ...start }, { missingIn });
    // Marks the missing fields from the start, but only in the example that was given values.
    opened.setShowsMissing(!!start);
    return opened;
  });
  const [isSending, setSending] = useState(false);
  // Real forms dispatch an action instead, such as `newVisit(form.get(), form.id)`. Its saga closes
  // the form with this id when the visit is saved.
  const save = () => {
    setSending(true);
    setTimeout(() => setSending(false), 1500);
  };
  return (
    <LightBoxModal>
      <SceneFrame hideUrgentInfoBox title="EDIT" isSending={isSending}>
        <FormPage
          form={form}
          onSubmit={save}
          renderButtons={(button) => <FormButtons title="SAVE" {...button} />}
        >
          <FieldAnchor form={form} fields={['language', 'day']}>
            <LanguageRow form={form} />
            <VisitDay form={form} />
          </FieldAnchor>
          <FieldGroup form={form} fields={['reference']} title="For the interpreter">
            <FormTextField isRequired form={form} field="reference" title="Reference" />
            <FormTextField multiline form={form} field="message" title="Message" />
          </FieldGroup>
        </FormPage>
        <Spinner visible={isSending} />
      </SceneFrame>
    </LightBoxModal>
  );
}

type Props = { form: Form<Visit> };

const languages: Option[] = [
  { id: 3, name: 'Arabic' },
  { id: 7, name: 'Somali' },
];

/** Each field is a separate component: typing in one doesn't re-render the others. */
function LanguageRow({ form }: Props) {
  // Null until something is chosen, hence the optional `name` below.
  const language = useField(form, (visit) => visit.language);
  return (
    <Row
      isRequired
      isMissing={useIsMissing(form, 'language')}
      title="Language"
      value={language?.name}
      onPress={() => chooseOne(languages, language, (chosen) => form.set({ language: chosen }))}
    />
  );
}

/**
 * The hooks stand inside the props, which works because they run on every render in the same
 * order. Don't put them behind a condition.
 */
const VisitDay = ({ form }: Props) => (
  <DayRow
    isRequired
    isMissing={useIsMissing(form, 'day')}
    title="Day"
    day={useField(form, (visit) => visit.day)}
    onChange={(day) => form.set({ day })}
  />
);

export default [
  {
    title: 'An empty form with required fields',
    height: 700,
    render: () => <VisitForm />,
  },
  {
    title: 'Submitted with missing fields',
    height: 700,
    render: () => <VisitForm start={{ language: languages[0] }} />,
  },
] satisfies Example[];
