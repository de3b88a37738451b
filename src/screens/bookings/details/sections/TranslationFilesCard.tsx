/*
 * Shows the files of a translation in one box, the sources above the results. `translationFiles`
 * splits the booking's files into the two groups, and each group is drawn with its heading or not
 * at all. For some bookings an interpreter gets a button instead of the list of sources.
 */
import { View } from 'react-native';
import { get } from '@/i18n';
import type { StoredFile } from '@/store/bookings/records';
import { BookingRules } from '@/store/bookings/rules';
import type { DetailsActions } from '../actions';
import { ActionButton } from './ActionButton';
import { Box } from './Box';
import { buttonRoom } from './buttonRoom';
import { FileRow } from './FileRow';
import type { Section } from './props';
import { Row } from './Row';
import { translationFiles } from './translationFiles';

/**
 * `title` is a text key, which `Files` looks up itself, not a finished text.
 */
type ListProps = { title: string; files: StoredFile[]; actions: DetailsActions };

/**
 * The `!!` matters: a bare `0` would be rendered as text outside a `Text`, which React Native
 * doesn't allow.
 */
const Files = ({ title, files, actions }: ListProps) =>
  !!files.length && (
    <>
      <Row title={get(title)} isBold />
      {files.map((file) => (
        <FileRow key={file.id} file={file} actions={actions} />
      ))}
    </>
  );

/** The web product in which a text is translated also shows it. */
const ReviewButton = ({ count, actions }: { count: number; actions: DetailsActions }) =>
  count > 0 && (
    <>
      <Row title={get('REVIEW_FILE')} isBold />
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
  // Customers see the files in any case, others only while the rules let them submit a file.
  const isForMe = isCustomer || BookingRules.showSubmitFile(booking);
  // Adding the lengths treats the groups as one: with 0 sources and 2 translated files the card is
  // shown, with 0 and 0 it isn't.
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
