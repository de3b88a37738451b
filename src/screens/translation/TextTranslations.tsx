import { StyleSheet, View } from 'react-native';
import {
  Field,
  FileBox,
  FileList,
  FormButtons,
  FormPage,
  FieldGroup,
  Icon,
  SceneFrame,
  Spinner,
  StrongButton,
  Text,
  useDraft,
  useField,
  useFileViewer,
  useIsMissing,
  FullWidth,
} from '@/components';
import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { CrashReporter } from '@/core/crashReporter';
import { logAction } from '@/core/logAction';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { EditFrame, type EditProps } from '@/screens/booking-create/edit/EditFrame';
import { ReferenceFields } from '@/screens/booking-create/edit/ReferenceFields';
import { buildChange } from '@/screens/booking-create/edit/buildChange';
import { MessageField, RecipientField } from '@/screens/booking-create/parts/DetailFields';
import { OrderSpinner } from '@/screens/booking-create/parts/OrderSpinner';
import { DateRow, StartRow } from '@/screens/booking-create/parts/OrderRows';
import { bookings } from '@/store/bookings';
import type { Attachment, BookingOrder } from '@/store/bookings/forms';
import type { Booking } from '@/store/bookings/records';
import { isPending } from '@/store/bookings/rules';
import { useActions } from '@/store/kit/useStore';
import {
  newTranslation,
  createTranslationEditForm,
  pricingOf,
  resetForm,
  type TextDocument,
  toTranslationRequest,
  translationMapping,
  type TranslationForm,
} from './translationOrder';
import {
  Choice,
  DescriptionField,
  LanguageRows,
  LevelRows,
  SourceText,
  OptionRows,
  TypedText,
  useDocumentPicker,
} from './TranslationRows';
import { wordsText } from './words';

/** Orders written translations of documents or of a typed text. */
export function TextTranslations() {
  const { form } = useDraft('translation order', newTranslation);
  const { validateBooking } = useActions(bookings);

  const order = () => {
    const fields = form.get();
    if (fields.uploading) return;
    CrashReporter.logScreenWithAction('Validate Booking - type: text_translation');
    if (fields.toLanguageIds.some((id) => String(id) === String(fields.languageId)))
      return showAlert(
        get('APP_NAME'),
        'You have selected a target language similar to source language',
      );
    const booking = toTranslationRequest(fields);
    const validate = (price: Partial<BookingOrder>) =>
      validateBooking(
        { data: { ...booking, ...price }, form },
        { clearTextTransState: () => resetForm(form, booking) },
      );
    const pricing = pricingOf(booking, AppStore.getState().user.userDetails);
    if (pricing === 'quotation') Router.open('priceQuotation', { booking, callback: validate });
    else validate({ is_asking_price: pricing === 'agency' ? 1 : 0 });
  };

  return (
    <SceneFrame>
      <FormPage
        form={form}
        onSubmit={order}
        renderButtons={(button) => <StrongButton noMargin title={get('BOOK')} {...button} />}
      >
        <LanguageRows form={form} />
        <SourceText form={form} />
        <FieldGroup form={form} fields={['descriptions', 'message']}>
          <DescriptionField form={form} />
          <MessageField isRequired form={form} />
        </FieldGroup>
        <DateRow form={form} />
        <Deadline form={form} />
        <LevelRows withStamp form={form} />
        <OptionRows withStamp form={form} />
        <PriceRow form={form} />
      </FormPage>
      <BusyOrderSpinner form={form} />
    </SceneFrame>
  );
}

type Props = { form: TranslationForm };

const BusyOrderSpinner = ({ form }: Props) => (
  <OrderSpinner isBusy={useField(form, ({ uploading }) => uploading > 0)} />
);

const Deadline = ({ form }: Props) => {
  switch (Config.TEXT_TRANSLATION_INCLUDE_TIME_WHEN_CREATE) {
    case 'true':
      return <StartRow form={form} title="TIME" />;
    case 'false':
      return (
        <FieldGroup form={form}>
          <View style={styles.information}>
            <Icon name="information-circle-outline" size={22} color={theme.colors.primary} />
            <Text style={styles.words}>{get('DELIVERY_TIME_MESSAGE')}</Text>
          </View>
        </FieldGroup>
      );
    default:
      return null;
  }
};

function PriceRow({ form }: Props) {
  const isRequested = useField(form, (fields) => fields.isAutoPriceEnabled);
  return (
    <FieldGroup form={form}>
      <FullWidth>
        <Choice
          title={get('GET_PRICE_QUOTATION')}
          note={get('PRICE_QUOTE_EXPLAINATION')}
          isChosen={isRequested}
          onPress={() => form.set({ isAutoPriceEnabled: !isRequested })}
        />
      </FullWidth>
    </FieldGroup>
  );
}

/** The form to change an ordered translation. */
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

/** The fields that can only be changed until an interpreter has accepted the order. */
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

/**
 * The documents to translate. A removed document is only deleted from the server when the form is
 * saved.
 */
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

const styles = StyleSheet.create({
  information: { flexDirection: 'row', gap: 10 },
  words: { flex: 1, color: theme.colors.darkGray },
});
