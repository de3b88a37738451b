import {
  Field,
  FileBox,
  FileList,
  FormButtons,
  FormPage,
  FieldGroup,
  Spinner,
  useField,
  useFileViewer,
  useIsMissing,
} from '@/components';
import { logAction } from '@/core/logAction';
import { get } from '@/i18n';
import { EditFrame, type EditProps } from '@/screens/booking-create/edit/EditFrame';
import { ReferenceFields } from '@/screens/booking-create/edit/ReferenceFields';
import { buildChange } from '@/screens/booking-create/edit/buildChange';
import { RecipientField } from '@/screens/booking-create/parts/DetailFields';
import { DateRow, StartRow } from '@/screens/booking-create/parts/OrderRows';
import { bookings } from '@/store/bookings';
import type { Attachment } from '@/store/bookings/forms';
import type { Booking } from '@/store/bookings/records';
import { isPending } from '@/store/bookings/rules';
import { useActions } from '@/store/kit/useStore';
import { TypedText, useDocumentPicker } from './SourceText';
import type { TextDocument, TranslationForm } from './translationForm';
import { createTranslationEditForm, translationMapping } from './translationMapping';
import {
  BusyOrderSpinner,
  DescriptionField,
  LanguageRows,
  LevelRows,
  OptionRows,
} from './TranslationRows';
import { wordsText } from './words';

type Props = { form: TranslationForm };

export const EditTextTranslation = (props: EditProps) => (
  <EditFrame
    {...props}
    mapping={translationMapping}
    createForm={createTranslationEditForm}
    Form={ChangeForm}
  />
);

function ChangeForm({ booking, form }: Props & { booking: Booking }) {
  const { updateBooking } = useActions(bookings);
  const { selectedNotificationType: notificationType } = form.get();

  const save = () => {
    const { uploading, attachments, attachmentsToRemove } = form.get();
    const change = uploading ? undefined : buildChange(translationMapping, booking, form);
    if (!change) return;
    const files = attachments.filter(({ id }) => !id) as Attachment[];
    updateBooking({ ...change, files, documentsToRemove: attachmentsToRemove });
  };

  return (
    <>
      <FormPage
        form={form}
        onSubmit={save}
        renderButtons={(button) => <FormButtons title="SAVE" {...button} />}
      >
        {isPending(booking) && <PendingRows booking={booking} form={form} />}
        {!!notificationType && (
          <FieldGroup form={form} fields={['emails', 'fax', 'sms']} title={get('CONFIRMATION')}>
            <RecipientField form={form} isRequired={notificationType !== 'email'} />
          </FieldGroup>
        )}
        <ReferenceFields booking={booking} form={form} />
      </FormPage>
      <BusyOrderSpinner form={form} />
    </>
  );
}

/** These fields can only be changed until an interpreter has accepted the order. */
const PendingRows = ({ booking, form }: Props & { booking: Booking }) => {
  const isText = form.get().textTransType === 'text';
  return (
    <>
      <LanguageRows isSingle form={form} />
      <FieldGroup form={form} fields={['attachments', 'textToTranslate', 'descriptions']}>
        {isText ? <SavedText form={form} /> : <SavedDocuments booking={booking} form={form} />}
        <DescriptionField form={form} />
      </FieldGroup>
      <DateRow form={form} />
      <StartRow form={form} title="TIME" />
      <OptionRows form={form} />
      <LevelRows form={form} />
    </>
  );
};

const SavedText = ({ form }: Props) => {
  const words = useField(form, (fields) => wordsText(fields.textToTranslate));
  return <TypedText form={form} title={`${get('TEXT_TO_TRANSLATE')} (${words})`} />;
};

const nameOf = ({ display_name, name, uri }: TextDocument) =>
  display_name || name || uri?.split('/').at(-1);

/** A removed document is only deleted from the server when the form is saved. */
function SavedDocuments({ booking, form }: Props & { booking: Booking }) {
  const documents = useField(form, (fields) => fields.attachments);
  const isMissing = useIsMissing(form, 'attachments');
  const pickDocument = useDocumentPicker(form, { can_delete: true });
  const { isOpening, open, show } = useFileViewer(booking);

  const remove = (document: TextDocument) => {
    logAction('Delete Message Attachment', booking);
    const { attachments, attachmentsToRemove } = form.get();
    const saved = document.id && { booking_id: booking.text_translation!.id, file_id: document.id };
    form.set({
      attachments: attachments.filter((each) => each !== document),
      attachmentsToRemove: [...attachmentsToRemove, ...(saved ? [saved] : [])],
    });
  };

  return (
    <>
      <Field isMissing={isMissing}>
        <FileBox
          isRequired
          isMissing={isMissing}
          hint={get('CLICK_ICON_TO_UPLOAD_DOCUMENT')}
          fileName={get('ATTACHMENT')}
          onAdd={pickDocument}
        />
      </Field>
      {documents.length > 0 && (
        <FileList
          files={documents}
          nameOf={nameOf}
          noteOf={({ words_count, pivot }) =>
            `${words_count || pivot?.words_count || '~'} ${get('WORDS')}`
          }
          onOpen={(document) => {
            logAction('View Message Attachment', booking);
            const { id, uri, path, type } = document;
            if (uri) void show(async () => uri);
            else open({ id: id!, path, type });
          }}
          onRemove={remove}
        />
      )}
      <Spinner visible={isOpening} />
    </>
  );
}
