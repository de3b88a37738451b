import {
  Field,
  FileBox,
  FieldGroup,
  FormTextField,
  useField,
  useIsMissing,
  FullWidth,
} from '@/components';
import type { MediaRecord } from '@/core/mediaPicker';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { bookings } from '@/store/bookings';
import { useActions } from '@/store/kit/useStore';
import { Choice } from './Choice';
import { isCountable, type TextDocument, type TranslationForm } from './translationForm';
import { wordsText } from './words';

type Props = { form: TranslationForm };

const MAX_LENGTH = 30;

const shorten = (text: string) =>
  text.length > MAX_LENGTH ? `${text.slice(0, MAX_LENGTH)}...` : text;

/** Documents or a typed text to translate. The form keeps both while the user switches. */
export function SourceText({ form }: Props) {
  const kind = useField(form, (fields) => fields.textTransType);
  const words = useField(form, (fields) => wordsText(fields.textToTranslate));
  return (
    <FieldGroup form={form} fields={['attachments', 'textToTranslate']}>
      <FullWidth>
        <Choice
          isRadio
          title={get('UPLOAD_DOCUMENT')}
          isChosen={kind === 'document'}
          onPress={() => form.set({ textTransType: 'document' })}
        />
      </FullWidth>
      {kind === 'document' && <NewDocuments form={form} />}
      <FullWidth>
        <Choice
          isRadio
          title={shorten(get('TEXT_TO_TRANSLATE'))}
          endText={words}
          isChosen={kind === 'text'}
          onPress={() => form.set({ textTransType: 'text' })}
        />
      </FullWidth>
      {kind === 'text' && (
        <TypedText autoFocus form={form} title={get('WRITE_TEXT_TO_TRANSLATE')} />
      )}
    </FieldGroup>
  );
}

export const TypedText = ({ form, ...field }: Props & { title: string; autoFocus?: boolean }) => (
  <FormTextField
    multiline
    isRequired
    form={form}
    field="textToTranslate"
    placeholderText={get('WRITE_MESSAGE')}
    {...field}
  />
);

/** With at most this many words, a document probably contains scanned pages. */
const SCAN_LIMIT = 5;

/** Returns a function to pick a document, which is uploaded and added to the form. */
export function useDocumentPicker(form: TranslationForm, extraFields: Partial<TextDocument> = {}) {
  const { getWordCount } = useActions(bookings);
  const changeUploading = (change: number) =>
    form.set({ uploading: form.get().uploading + change });

  const upload = ({ uri, type, name, fileName, ...picked }: MediaRecord) => {
    if (!uri) return;
    const file = { uri, type, name: name ?? fileName };
    changeUploading(1);
    getWordCount({
      message_files: [file],
      is_eligible_for_word_count: isCountable(file),
      callback(counts, uploaded) {
        if (!uploaded) return;
        const words = (counts && Number(counts[0]?.countedFiles?.[0]?.wordsNumber)) || 0;
        const document = {
          ...uploaded,
          ...picked,
          uri,
          type,
          name: file.name ?? uploaded.name,
          words_count: words > SCAN_LIMIT ? words : 0,
          ...extraFields,
        };
        form.set({ attachments: [...form.get().attachments, document] });
      },
      onFinish: () => changeUploading(-1),
    });
  };
  return () => Router.open('documentPickerModal', { enableResizeImage: true, callback: upload });
}

function NewDocuments({ form }: Props) {
  const documents = useField(form, (fields) => fields.attachments);
  const isMissing = useIsMissing(form, 'attachments');
  const pickDocument = useDocumentPicker(form);
  return (
    <Field isMissing={isMissing}>
      <FileBox
        isRequired
        isMissing={isMissing}
        files={documents.map(({ uri = '', type, name, words_count }) => ({
          uri,
          type,
          name,
          note: isCountable({ name }) ? `${words_count} ${get('WORDS')}` : undefined,
        }))}
        hint={get('CLICK_ICON_TO_UPLOAD_DOCUMENT')}
        fileName={get('ATTACHMENT')}
        onAdd={pickDocument}
        onRemove={(uri) =>
          form.set({ attachments: documents.filter((document) => document.uri !== uri) })
        }
      />
    </Field>
  );
}
