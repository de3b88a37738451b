import { useRef } from 'react';
import {
  ScrollView,
  StyleSheet,
  View,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  type ScrollViewInstance,
} from 'react-native';
import {
  centeredContent,
  createForm,
  htmlToText,
  SceneFrame,
  Spinner,
  Text,
  useDraft,
  useField,
  useFileViewer,
} from '@/components';
import { hasFields } from '@/core/hasFields';
import { userError } from '@/core/http/serviceError';
import { handleAccesability } from '@/core/screenReaderTexts';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { useActions } from '@/store/kit';
import { user } from '@/store/user';
import type { Id, Ticket, TicketComment } from '@/store/user/records';
import { Composer, emptyDraft, hasInput } from './Composer';
import { DeadlineLine, isOver } from './deadline';
import { Message } from './Message';
import { useLatestTicket } from './useLatestTicket';
import { useSendingFlag } from './useSendingFlag';

const RESOLVED = 2;

/** Why the user can't begin a reply. One that was begun before the deadline can still be sent. */
const closedReason = ({ booking_issue, deadline_date }: Ticket, isWriting: boolean) => {
  if (booking_issue?.status === RESOLVED) return 'ISSUE_RESOLVED';
  if (isOver(deadline_date) && !isWriting) return 'DEADLINE_PASSED_MESSAGE';
  return undefined;
};

export function Thread({ thread }: { thread: Ticket }) {
  const ticket = useLatestTicket(thread);
  const { id, title, body, requester, comments, deadline_date } = ticket;
  const { list, keepAtEnd, ...scrollProps } = useScrollAtEnd();
  const { isOpening, show } = useFileViewer();
  const { getSendboxAttachments } = useActions(user);
  const fetchAttachment = (attachment: Id) =>
    new Promise<string>((resolve, reject) => {
      getSendboxAttachments(attachment, (path) =>
        path ? resolve(path) : reject(userError(get('SOMETHING_WENT_WRONG'))),
      );
    });
  const openAttachment = (attachment: Id) => void show(() => fetchAttachment(attachment));
  const { isSending, startSending } = useSendingFlag();
  const { form } = useDraft(`message ${id}`, () => createForm(emptyDraft), { isKeptOnBack: true });
  const isWriting = useField(form, hasInput);
  const closed = closedReason(ticket, isWriting);
  // Prefer `created_at` as the time of the first message: every reply changes `updated_at`.
  const sentAt = ticket.created_at ?? ticket.updated_at;
  const firstMessage: TicketComment = { id, body, updated_at: sentAt, author: requester };
  return (
    <SceneFrame title={String(id)} isTitleTranslationCode={false} isSending={isSending}>
      <View style={styles.subject}>
        <Text
          tag="h3"
          role="heading"
          accessibilityLabel={handleAccesability(htmlToText(title))}
          style={styles.title}
        >
          {htmlToText(title)}
        </Text>
      </View>
      <DeadlineLine deadline={deadline_date} />
      <ScrollView
        ref={list}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.messages}
        {...scrollProps}
      >
        <Message message={firstMessage} onOpen={openAttachment} />
        {(comments ?? [])
          .filter(hasFields)
          .reverse()
          .map((comment) => (
            <Message key={comment.id} message={comment} onOpen={openAttachment} />
          ))}
      </ScrollView>
      {closed && (
        <View style={styles.bar}>
          <Text style={styles.closed}>{get(closed)}</Text>
        </View>
      )}
      {(isWriting || !closed) && (
        <Composer
          id={id}
          form={form}
          isSending={isSending}
          onSend={() => {
            keepAtEnd();
            startSending();
          }}
        />
      )}
      <Spinner visible={isOpening} />
    </SceneFrame>
  );
}

/** Keeps the newest message visible, unless the user has scrolled up. */
function useScrollAtEnd() {
  const list = useRef<ScrollViewInstance>(null);
  const isAtEnd = useRef(true);
  const scrollToEnd = () => {
    if (isAtEnd.current) list.current?.scrollToEnd({ animated: false });
  };
  return {
    list,
    keepAtEnd: () => {
      isAtEnd.current = true;
    },
    onContentSizeChange: scrollToEnd,
    // Scroll again when the keyboard opens, because it reduces the height of the list.
    onLayout: scrollToEnd,
    scrollEventThrottle: 100,
    onScroll: ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
      const { contentOffset, contentSize, layoutMeasurement } = nativeEvent;
      isAtEnd.current = contentSize.height - layoutMeasurement.height - contentOffset.y < 60;
    },
  };
}

const { colors, fonts, textColor, borderColors } = theme;

const styles = StyleSheet.create({
  subject: { padding: 12, borderBottomWidth: 1, borderColor: borderColors.medium },
  title: { textAlign: 'center', color: colors.dusky, fontFamily: fonts.bold },
  messages: { ...centeredContent, flexGrow: 1, justifyContent: 'flex-end', padding: 12, gap: 14 },
  bar: { backgroundColor: colors.lightPrimary },
  closed: { padding: 16, textAlign: 'center', color: textColor.dark },
});
