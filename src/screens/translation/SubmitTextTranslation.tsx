import { useEffect, useRef } from 'react';
import { StyleSheet, type ScrollViewInstance } from 'react-native';
import {
  centeredContent,
  createForm,
  FileField,
  FormBody,
  LightBoxModal,
  FieldAnchor,
  SceneFrame,
  scrollToFirstMissing,
  StrongButton,
  TextField,
  UploadSpinner,
  useDraft,
  useField,
  useIsMissing,
  type Form,
} from '@/components';
import { AppStore } from '@/core/appStore';
import { CrashReporter } from '@/core/crashReporter';
import type { LocalFile } from '@/core/http/httpClient';
import { normalizeNumber } from '@/core/normalizeNumber';
import { Router } from '@/core/router';
import { get, type TextKey } from '@/i18n';
import { bookings } from '@/store/bookings';
import type { Booking } from '@/store/bookings/records';
import { useActions } from '@/store/kit/useStore';

type Fields = {
  /** The hours of work, as typed. Optional. */
  hours: string | number;
  words: string | number;
  files: LocalFile[];
  text: string;
  isSending: boolean;
};

const empty: Fields = {
  hours: 0,
  words: 0,
  files: [],
  text: '',
  isSending: false,
};

const missingIn = ({ words, files, text }: Fields) => [
  ...(/^[1-9]\d*$/.test(normalizeNumber(String(words))) ? [] : ['words']),
  ...(files.length ? [] : ['files']),
  ...(text ? [] : ['text']),
];

/** The form in which an interpreter submits a finished translation. */
export function SubmitTextTranslation({ booking }: { booking: Booking }) {
  // During sign-out, `userDetails` is null while this screen is still mounted.
  const uploaded_by = AppStore.getState().user.userDetails?.id ?? 0;
  const { id } = booking.text_translation!;
  const { form, discard } = useDraft(`translation ${id}`, () => createForm(empty, { missingIn }), {
    isKeptOnBack: true,
  });
  const page = useRef<ScrollViewInstance>(null);
  const { submitFiles, setLoading } = useActions(bookings);
  // The upload continues after the user has left. Its spinner must not cover other screens.
  useEffect(() => () => void setLoading(false), [setLoading]);

  const submit = () => {
    const { hours, words, files, text, isSending } = form.get();
    if (isSending) return;
    if (missingIn(form.get()).length) {
      form.setTried(true);
      return scrollToFirstMissing(form, page.current);
    }
    CrashReporter.logScreenWithAction('Submit Document');
    form.set({ isSending: true });
    submitFiles({
      id,
      booking,
      uploaded_by,
      submission_type: 'submited_for_review',
      hours_by_translator: normalizeNumber(String(hours), { hasThreeDecimals: true }),
      words_amount: normalizeNumber(String(words)),
      files,
      translated_text: text,
      onFinish(isSaved) {
        if (isSaved) discard();
        form.set({ isSending: false });
      },
    });
  };

  return (
    <LightBoxModal onEscape={Router.pop}>
      <SceneFrame>
        <FormBody
          ref={page}
          style={styles.page}
          buttons={<SubmitButton form={form} onPress={submit} />}
        >
          <NumberField form={form} field="hours" title="HOURS_BY_INTERPRETER" />
          <FieldAnchor form={form} fields={['words']}>
            <NumberField isRequired form={form} field="words" title="WORDS_AMOUNT" />
          </FieldAnchor>
          <FieldAnchor form={form} fields={['files']}>
            <Files form={form} />
          </FieldAnchor>
          <FieldAnchor form={form} fields={['text']}>
            <TranslatedText form={form} />
          </FieldAnchor>
        </FormBody>
        <SendingSpinner form={form} />
      </SceneFrame>
    </LightBoxModal>
  );
}

type Props = { form: Form<Fields> };

function NumberField({
  form,
  field,
  title,
  isRequired = false,
}: Props & { field: 'hours' | 'words'; title: TextKey; isRequired?: boolean }) {
  const value = useField(form, (fields) => fields[field]);
  const isMissing = useIsMissing(form, field);
  return (
    <TextField
      title={get(title)}
      isRequired={isRequired}
      isMissing={isMissing}
      placeholderText="0"
      keyboardType={isRequired ? 'number-pad' : 'decimal-pad'}
      value={value || ''}
      onChangeText={(typed) => form.set({ [field]: typed })}
    />
  );
}

function Files({ form }: Props) {
  const files = useField(form, (fields) => fields.files);
  const isMissing = useIsMissing(form, 'files');
  return (
    <FileField
      required
      files={files}
      isMissing={isMissing}
      hint={get('CLICK_ICON_TO_UPLOAD_DOCUMENT')}
      fileName={get('ATTACHMENT')}
      onChange={(change) => form.set({ files: change(form.get().files) })}
    />
  );
}

function TranslatedText({ form }: Props) {
  const text = useField(form, (fields) => fields.text);
  const isMissing = useIsMissing(form, 'text');
  return (
    <TextField
      isRequired
      multiline
      title={get('TEXT_TO_TRANSLATE')}
      isMissing={isMissing}
      placeholderText={get('WRITE_MESSAGE')}
      value={text}
      onChangeText={(typed) => form.set({ text: typed })}
      inputStyle={styles.text}
    />
  );
}

function SubmitButton({ form, onPress }: Props & { onPress: () => void }) {
  const isReady = useField(form, (fields) => !missingIn(fields).length);
  const isSending = useField(form, (fields) => fields.isSending);
  return (
    <StrongButton
      noMargin
      title={get('SUBMIT')}
      disabled={isSending}
      isReady={isReady}
      onPress={onPress}
    />
  );
}

const SendingSpinner = ({ form }: Props) => (
  <UploadSpinner visible={useField(form, (fields) => fields.isSending)} />
);

const styles = StyleSheet.create({
  page: { ...centeredContent, padding: 20, gap: 18 },
  text: { height: 200 },
});
