/*
 * Draws the message for the interpreter and the files that go with it, both kept in the form.
 * Files are picked in a modal, which hands its records to `add`.
 */
import { FileBox } from '@/components';
import type { MediaRecord } from '@/core/mediaPicker';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { useField } from '../parts/formRecord';
import { TypedField } from './Field';
import type { DetailsForm } from './form';

/** What the interpreter should know. */
export const MessageField = ({ form }: { form: DetailsForm }) => (
  <TypedField
    multiline
    form={form}
    field="message"
    title={get('MESSAGE_FOR_INTERPRETER')}
    placeholderText={get('WRITE_MSG_INTERPRETER')}
    lockedAs="MESSAGE_FOR_INTERPRETER"
  />
);

/** Files that go with the message. */
export function NewFiles({ form }: { form: DetailsForm }) {
  const files = useField(form, (fields) => fields.newFiles);
  // Reads the list from the form at the time of the call, since `files` belongs to the render that
  // opened the modal: if it was empty then, a second pick would drop the first. A record without a
  // `uri` is ignored.
  const add = ({ uri, type = '', name, fileName }: MediaRecord) => {
    // Of several picked one after the other none replaces another.
    if (uri)
      form.set({ newFiles: [...form.get().newFiles, { uri, type, name: name ?? fileName }] });
  };
  return (
    <FileBox
      files={files}
      hint={get('CLICK_ICON_TO_UPLOAD_DOCUMENT')}
      fileName={get('ATTACHMENT')}
      onAdd={() => Router.open('documentPickerModal', { enableResizeImage: true, callback: add })}
      onRemove={(uri) => form.set({ newFiles: files.filter((file) => file.uri !== uri) })}
    />
  );
}
