/*
 * Draws a box with the booking's message as a bold row, followed by one row for each attached
 * file. A booking without messages, or with an empty text and no files, gets no box. A file
 * without a name is titled by its place in the list, so the second becomes the attachment word
 * plus "2".
 */
import { BookingType } from '@/core/constants';
import { get } from '@/i18n';
import { Box } from './Box';
import { FileRow } from './FileRow';
import type { Section } from './props';
import { Row } from './Row';

/** What the customer wrote to the interpreter, with its files. */
export const MessagesCard: Section = ({ details: { booking }, actions }) => {
  const { message, files } = booking.messages ?? {};
  // Without this check an empty box would be drawn, since `Box` is rendered whatever it holds.
  if (!message && !files?.length) return null;
  const isText = booking.type === BookingType.textTranslations;
  return (
    <Box>
      {!!message && (
        <Row
          icon="chatbubble-ellipses-outline"
          title={message}
          subTitle={get(isText ? 'MESSAGE_FOR_TRANSLATOR' : 'MESSAGE_FOR_INTERPRETER')}
          isBold
        />
      )}
      {files?.map((file, index) => (
        <FileRow
          key={file.id}
          file={file}
          title={file.name || `${get('ATTACHMENT')} ${index + 1}`}
          actions={actions}
        />
      ))}
    </Box>
  );
};
