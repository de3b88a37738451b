import { View } from 'react-native';
import { BookingType } from '@/core/constants';
import { writtenText } from '@/core/sharedHelpers';
import { get, type TextKey } from '@/i18n';
import type { Booking, StoredFile, TextTranslation } from '@/store/bookings/records';
import { BookingRules, isTaken } from '@/store/bookings/rules';
import type { DetailsActions } from '../actions';
import type { Details } from '../details';
import { ActionButton, Box, buttonRoom, Detail, FileRow, type Section } from './parts';

/** What the customer wrote to the interpreter, with its files. */
export const MessagesCard: Section = ({ details: { booking }, actions }) => {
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

/** What is to be passed on, to whom. */
export const ConveyedMessageCard: Section = ({ details }) => {
  const conveyed = conveyedOf(details);
  if (!conveyed) return null;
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

/** The files that belong to the message to be passed on. */
export const ConveyFilesCard: Section = ({ details, actions }) => {
  const files = conveyedOf(details)?.files;
  return files?.length ? (
    <Box>
      {files.map((file) => (
        <FileRow key={file.id} file={file} actions={actions} />
      ))}
    </Box>
  ) : null;
};

/** The message to be passed on, for its customer and for the interpreter who does it. */
const conveyedOf = ({ booking, convey, isCustomer }: Details) =>
  isCustomer || isTaken(booking) ? convey : null;

type ListProps = { title: TextKey; files: StoredFile[]; actions: DetailsActions };

const Files = ({ title, files, actions }: ListProps) =>
  !!files.length && (
    <>
      <Detail title={get(title)} isMain />
      {files.map((file) => (
        <FileRow key={file.id} file={file} actions={actions} />
      ))}
    </>
  );

/** The web product in which a text is translated also shows it. */
const ReviewButton = ({ count, actions }: { count: number; actions: DetailsActions }) =>
  count > 0 && (
    <>
      <Detail title={get('REVIEW_FILE')} isMain />
      <View style={buttonRoom.inside}>
        <ActionButton
          title={count > 1 ? 'REVIEW_DOCUMENTS' : 'REVIEW_DOCUMENT'}
          onPress={actions.onClickSubmitTranslation}
        />
      </View>
    </>
  );

/** What is to be translated, and what was. */
export const TranslationFilesCard: Section = ({ details, actions }) => {
  const { booking, isCustomer, isTranslator } = details;
  const { toReview, translated } = translationFiles(booking);
  const isForMe = isCustomer || BookingRules.showSubmitFile(booking);
  if (!isForMe || !(toReview.length + translated.length)) return null;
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

const handedIn = ['submited_for_review', 'complete', 'completed'];

/** What is to be translated, and what was handed in. */
function translationFiles({ type, text_translation }: Booking) {
  const files = (type === BookingType.textTranslations && text_translation?.files) || [];
  return {
    toReview: files.filter(({ pivot }) => pivot?.submission_type === 'review'),
    translated: files.filter(({ pivot }) => handedIn.includes(pivot?.submission_type ?? '')),
  };
}

/** As it was counted for the whole text, or else file by file. */
export const wordCount = ({ words_amount, files }: TextTranslation): string => {
  const inFiles = (files ?? []).reduce((sum, { pivot }) => sum + (pivot?.words_count ?? 0), 0);
  return String(words_amount && words_amount > 0 ? words_amount : inFiles);
};
