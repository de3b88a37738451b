/*
 * Draws the cards for what is attached to a booking: messages, a message to convey with its files,
 * and the files of a translation. Each exported card gets `details` and `actions`, first decides
 * whether this user and booking have anything to show, and returns null if not. `visibleMessage`
 * decides this for both convey cards, and `translationFiles` sorts the files of a translation by
 * submission type. The file rows get `actions` so that a press can open the file.
 */
import { BookingType } from '@/core/constants';
import { writtenText } from '@/core/serverValues';
import { get, type TextKey } from '@/i18n';
import type { Booking, StoredFile } from '@/store/bookings/records';
import { BookingRules, isTaken } from '@/store/bookings/rules';
import type { DetailsActions } from '../actions';
import type { Details } from '../details';
import { ActionButton, Box, ButtonArea, Detail, FileRow, type Section } from './parts';

export const MessagesCard: Section = ({ details: { booking }, actions }) => {
  // Either a message or a file is enough for the card. A file without a name is numbered by its
  // position among all files, so an unnamed second file becomes the `ATTACHMENT` text followed by
  // 2.
  const { message, files } = booking.messages ?? {};
  if (!message && !files?.length) return null;
  const isText = booking.type === BookingType.textTranslations;
  return (
    <Box>
      {!!message && (
        <Detail
          icon="chatbubble-ellipses-outline"
          title={message}
          subTitle={get(isText ? 'MESSAGE_FOR_TRANSLATOR' : 'MESSAGE_FOR_INTERPRETER')}
          isMain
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

/** The message that the interpreter has to convey to another person. */
export const ConveyedMessageCard: Section = ({ details }) => {
  const conveyed = visibleMessage(details);
  if (!conveyed) return null;
  // `Detail` renders nothing for an empty title, so a missing phone number just leaves out its
  // row.
  const { message, additional_info, phone } = conveyed;
  const instructions = writtenText(additional_info);
  return (
    <Box>
      <Detail
        icon="document-text-outline"
        title={message}
        subTitle={get('MESSAGE_TO_BE_CONVEYED')}
        isMain
      />
      {!!instructions && (
        <Detail
          icon="information-circle-outline"
          title={instructions}
          subTitle={get('OTHER_INSTRUCTIONS_TO_INTERPRETER')}
        />
      )}
      <Detail icon="call-outline" title={phone} subTitle={get('PHONE')} />
    </Box>
  );
};

export const ConveyFilesCard: Section = ({ details, actions }) => {
  // The optional chaining covers a hidden message as well as one without files; both give null.
  const files = visibleMessage(details)?.files;
  return files?.length ? (
    <Box>
      {files.map((file) => (
        <FileRow key={file.id} file={file} actions={actions} />
      ))}
    </Box>
  ) : null;
};

/** Only the customer and the interpreter who has the job can see the message to convey. */
const visibleMessage = ({ booking, convey, isCustomer }: Details) =>
  isCustomer || isTaken(booking) ? convey : null;

type ListProps = { title: TextKey; files: StoredFile[]; actions: DetailsActions };

/**
 * The `!!` matters: an empty list would otherwise yield 0, which React renders as text, and React
 * Native throws on text outside a `Text`.
 */
const Files = ({ title, files, actions }: ListProps) =>
  !!files.length && (
    <>
      <Detail title={get(title)} isMain />
      {files.map((file) => (
        <FileRow key={file.id} file={file} actions={actions} />
      ))}
    </>
  );

/** Opens the files in Scribonyx, the web app in which they are translated. */
const ReviewButton = ({ count, actions }: { count: number; actions: DetailsActions }) =>
  count > 0 && (
    <>
      <Detail title={get('REVIEW_FILE')} isMain />
      <ButtonArea>
        <ActionButton
          title={count > 1 ? 'REVIEW_DOCUMENTS' : 'REVIEW_DOCUMENT'}
          onPress={actions.onClickSubmitTranslation}
        />
      </ButtonArea>
    </>
  );

export const TranslationFilesCard: Section = ({ details, actions }) => {
  const { booking, isCustomer, isTranslator } = details;
  const { toReview, translated } = translationFiles(booking);
  const canSeeFiles = isCustomer || BookingRules.showSubmitFile(booking);
  // Files of other types, such as `draft`, are in neither list, so a booking that has only those
  // gets no card rather than an empty box.
  if (!canSeeFiles || !(toReview.length + translated.length)) return null;
  return (
    <Box>
      {isTranslator && booking.text_translation?.is_scribonyx ? (
        <ReviewButton actions={actions} count={toReview.length} />
      ) : (
        <Files
          title={isTranslator ? 'REVIEW_FILE' : 'SOURCE_FILES'}
          files={toReview}
          actions={actions}
        />
      )}
      <Files title="TRANSLATED_FILES" files={translated} actions={actions} />
    </Box>
  );
};

/**
 * Compared exactly with `submission_type`, so each spelling has to match the data.
 */
const submittedTypes = ['submited_for_review', 'complete', 'completed'];

function translationFiles({ type, text_translation }: Booking) {
  // Other booking types and missing files both end as an empty list, so the caller can read
  // `length` without a check.
  const files = (type === BookingType.textTranslations && text_translation?.files) || [];
  return {
    toReview: files.filter(({ pivot }) => pivot?.submission_type === 'review'),
    translated: files.filter(({ pivot }) => submittedTypes.includes(pivot?.submission_type ?? '')),
  };
}
