/*
 * Lets an interpreter hand in a finished translation with its hours, word count, documents and
 * text. The input lives in a draft form, which the fields read and write directly. Submitting
 * takes the form's current values, normalizes the numbers and gives everything to the bookings
 * store, which reports back through onFinish. Only a saved submission discards the draft.
 */
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  createForm,
  FieldAnchor,
  FileField,
  FormPage,
  LightBoxModal,
  SceneFrame,
  StrongButton,
  FormTextField,
  UploadSpinner,
  useDraft,
  useField,
  useIsMissing,
  type Form,
} from '@/components';
import { AppStore } from '@/core/appStore';
import { CrashReporter } from '@/core/crashReporter';
import type { LocalFile } from '@/core/http/fileStorage';
import { normalizeNumber } from '@/core/normalizeNumber';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { bookings } from '@/store/bookings';
import type { Booking } from '@/store/bookings/records';
import { useActions } from '@/store/kit/useStore';

/**
 * The sending flag sits beside the typed values rather than in component state, so it belongs to
 * the draft and can still be cleared after the screen is gone.
 */
const empty = {
  /** Hours of work, as typed. */
  hours: '',
  words: '',
  files: [] as LocalFile[],
  text: '',
  isSending: false,
};

type Fields = typeof empty;

/**
 * Returns the names of the fields that block a submission; the FieldAnchors below use the same
 * names. Words are checked after normalizing, so "1 200" passes as 1200, while "0", "012" and an
 * empty field fail. Hours are left out because they are optional.
 */
const missingIn = ({ words, files, text }: Fields) => [
  ...(/^[1-9]\d*$/.test(normalizeNumber(words)) ? [] : ['words']),
  ...(files.length ? [] : ['files']),
  ...(text ? [] : ['text']),
];

/** The form for an interpreter's finished translation. */
export function SubmitTextTranslation({ booking }: { booking: Booking }) {
  // `userDetails` is null during the sign-out, while this screen is still mounted.
  const uploaded_by = AppStore.getState().user.userDetails?.id ?? 0;
  const { id } = booking.text_translation!;
  // The id in the key keeps the drafts of two translations apart. Going back keeps the draft, so a
  // failed submission can be repeated with the same input.
  const { form, discard } = useDraft(`translation ${id}`, () => createForm(empty, { missingIn }), {
    isKeptOnBack: true,
  });
  const isSending = useField(form, (fields) => fields.isSending);
  const { submitFiles, setLoading } = useActions(bookings);
  // Hide the spinner when the user leaves. The upload continues.
  useEffect(() => () => void setLoading(false), [setLoading]);

  const submit = () => {
    const { hours, words, files, text, isSending: isUploading } = form.get();
    // The disabled button depends on a render, but form.get() is current at once, so a quick
    // second press stops here.
    if (isUploading) return;
    CrashReporter.logScreenWithAction('Submit Document');
    form.set({ isSending: true });
    // Hours of "1,5" are sent as "1.5", and empty hours as "0".
    submitFiles({
      id,
      booking,
      uploaded_by,
      submission_type: 'submited_for_review',
      hours_by_translator: normalizeNumber(hours || '0', { hasThreeDecimals: true }),
      words_amount: normalizeNumber(words),
      files,
      translated_text: text,
      // After a failure the draft stays as it was. The flag is cleared in both cases, or the
      // button would remain disabled.
      onFinish(isSaved) {
        if (isSaved) discard();
        form.set({ isSending: false });
      },
    });
  };

  return (
    <LightBoxModal onEscape={Router.pop}>
      <SceneFrame>
        <FormPage
          form={form}
          onSubmit={submit}
          renderButtons={(button) => (
            <StrongButton noMargin title={get('SUBMIT')} disabled={isSending} {...button} />
          )}
        >
          <View style={styles.fields}>
            <FormTextField
              form={form}
              field="hours"
              title={get('HOURS_BY_INTERPRETER')}
              placeholderText="0"
              keyboardType="decimal-pad"
            />
            <FieldAnchor form={form} fields={['words']}>
              <FormTextField
                isRequired
                form={form}
                field="words"
                title={get('WORDS_AMOUNT')}
                placeholderText="0"
                keyboardType="number-pad"
              />
            </FieldAnchor>
            <FieldAnchor form={form} fields={['files']}>
              <Files form={form} />
            </FieldAnchor>
            <FieldAnchor form={form} fields={['text']}>
              <FormTextField
                isRequired
                multiline
                form={form}
                field="text"
                title={get('TEXT_TO_TRANSLATE')}
                placeholderText={get('WRITE_MESSAGE')}
                inputStyle={styles.text}
              />
            </FieldAnchor>
          </View>
        </FormPage>
        <UploadSpinner visible={isSending} />
      </SceneFrame>
    </LightBoxModal>
  );
}

function Files({ form }: { form: Form<Fields> }) {
  // FileField passes a function from the old list to the new one. It is applied to the form's
  // current files, not to the rendered ones, so two changes before a render both count.
  const files = useField(form, (fields) => fields.files);
  return (
    <FileField
      isRequired
      files={files}
      isMissing={useIsMissing(form, 'files')}
      hint={get('CLICK_ICON_TO_UPLOAD_DOCUMENT')}
      fileName={get('ATTACHMENT')}
      onChange={(change) => form.set({ files: change(form.get().files) })}
    />
  );
}

const styles = StyleSheet.create({
  fields: { padding: 20, paddingBottom: 4, gap: 18 },
  text: { height: 200 },
});
