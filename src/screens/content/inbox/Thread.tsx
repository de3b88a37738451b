import { useEffect, useEffectEvent, useRef, useState } from 'react';
import {
  ActivityIndicator,
  AppState,
  Platform,
  ScrollView,
  StyleSheet,
  View,
  type ScrollViewInstance,
} from 'react-native';
import {
  centeredContent,
  createForm,
  Html,
  Icon,
  PressArea,
  SceneFrame,
  Spinner,
  Text,
  TextInput,
  useDraft,
  useField,
  useFileViewer,
  useIsInFront,
  useSceneEvent,
  htmlToText,
  type Form,
} from '@/components';
import { hasFields } from '@/core/hasFields';
import { userError } from '@/core/http/serviceError';
import { MediaPicker, type MediaRecord } from '@/core/mediaPicker';
import { moderateScale } from '@/core/scaling';
import { handleAccesability } from '@/core/screenReaderTexts';
import { theme } from '@/core/theme';
import { get, type TextKey } from '@/i18n';
import { onForeground } from '@/platform/appState';
import { useActions, useStore } from '@/store/kit';
import { user } from '@/store/user';
import type { Attachments, Id, Ticket, TicketComment } from '@/store/user/records';
import { DeadlineLine, isOver } from './deadline';

type Draft = { message: string; files: Attachments };
const emptyDraft: Draft = { message: '', files: [] };
const hasInput = ({ message, files }: Draft) => !!message.trim() || !!files.length;

const RESOLVED = 2;

/** The text key of the reason why the user can't reply any more. */
const closedReason = ({ booking_issue, deadline_date }: Ticket) => {
  if (booking_issue?.status === RESOLVED) return 'ISSUE_RESOLVED';
  return isOver(deadline_date) ? 'DEADLINE_PASSED_MESSAGE' : undefined;
};

/** A conversation with the agency's staff, with a field to reply. */
export function Thread({ thread }: { thread: Ticket }) {
  const ticket = useLatestTicket(thread);
  const { id, title, body, requester, comments, deadline_date } = ticket;
  const { list, keepAtEnd, ...scrollProps } = useScrollAtEnd();
  const { isOpening, show } = useFileViewer();
  const { getSendboxAttachments } = useActions(user);
  const open = (attachment: Id) =>
    void show(
      () =>
        new Promise((resolve, reject) => {
          getSendboxAttachments(attachment, (path) =>
            path ? resolve(path) : reject(userError(get('SOMETHING_WENT_WRONG'))),
          );
        }),
    );
  const { isSending, startSending } = useSendingFlag();
  const { form } = useDraft(`message ${id}`, () => createForm(emptyDraft), { isKeptOnBack: true });
  // A user who has started to write can still send the reply after the deadline, but not once the
  // issue is resolved.
  const isWriting = useField(form, hasInput);
  const reason = closedReason(ticket);
  const closed = reason === 'ISSUE_RESOLVED' || !isWriting ? reason : undefined;
  // When the first message was sent. Prefer `created_at`: every reply changes `updated_at`.
  const sent = ticket.created_at ?? ticket.updated_at;
  const first: TicketComment = { id, body, updated_at: sent, author: requester };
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
        <Message message={first} onOpen={open} />
        {(comments ?? [])
          .filter(hasFields)
          .reverse()
          .map((comment) => (
            <Message key={comment.id} message={comment} onOpen={open} />
          ))}
      </ScrollView>
      {closed ? (
        <View style={styles.bar}>
          <Text style={styles.closed}>{get(closed)}</Text>
        </View>
      ) : (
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

/**
 * The latest version of the ticket. It is reloaded when a notification about a new message arrives.
 */
function useLatestTicket(opened: Ticket): Ticket {
  const { id } = opened;
  const { loaded, notificationId } = useStore(({ user: { inbox }, notifications }) => ({
    loaded: inbox.find((ticket) => ticket.id === id),
    notificationId: notifications.notifications.find(({ data }) => data?.email_id === id)?.id,
  }));
  useMarkAsRead(id, notificationId);
  return loaded && loaded.updated_at >= opened.updated_at ? loaded : opened;
}

/** The delay before new messages are requested again after a failure. */
const RETRY_DELAY_MS = 30_000;

/**
 * Loads new messages and marks them as read, but only while the conversation is visible. Otherwise
 * waits until the user returns to the tab or the app.
 */
function useMarkAsRead(id: Id, notificationId: unknown) {
  const { unreadInbox } = useActions(user);
  const isInFront = useIsInFront();
  const failure = useStore(({ loads }) => loads.failed.USER_UNREAD_INBOX);
  const handledId = useRef<unknown>(null);
  const update = () => {
    const isSeen = isInFront() && AppState.currentState !== 'background';
    const isHandled = handledId.current === notificationId && failure === undefined;
    if (isHandled || !isSeen) return;
    handledId.current = notificationId;
    unreadInbox(id);
  };
  const markAsRead = useEffectEvent(update);
  useEffect(() => markAsRead(), [notificationId]);
  useSceneEvent('focus', update);
  useEffect(() => onForeground(() => markAsRead()), []);
  useEffect(() => {
    if (failure === undefined) return;
    const timer = setTimeout(() => markAsRead(), RETRY_DELAY_MS);
    return () => clearTimeout(timer);
  }, [failure]);
}

/**
 * Whether the message is being sent. The screen stays open meanwhile: if the request fails, the
 * text is still there.
 */
export function useSendingFlag() {
  const [isSending, setSending] = useState(false);
  const isStoreBusy = useStore((state) => isSending && state.user.loading);
  if (isSending && !isStoreBusy) setSending(false);
  return { isSending, startSending: () => setSending(true) };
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
    // Scroll to the end again when the keyboard opens, as that reduces the list's height.
    onLayout: scrollToEnd,
    scrollEventThrottle: 100,
    onScroll: ({ nativeEvent }: ScrollEvent) => {
      const { contentOffset, contentSize, layoutMeasurement } = nativeEvent;
      isAtEnd.current = contentSize.height - layoutMeasurement.height - contentOffset.y < 60;
    },
  };
}

type Size = { width: number; height: number };
type ScrollEvent = {
  nativeEvent: { contentOffset: { y: number }; contentSize: Size; layoutMeasurement: Size };
};

/** Shown instead of a picture beside messages from the agency's staff. */
const STAFF_INITIAL = 'V';

type MessageProps = { message: TicketComment; onOpen: (attachment: Id) => void };

function Message({ message, onOpen }: MessageProps) {
  const { body, updated_at, author, attachments } = message;
  const email = useStore((state) => state.user.userDetails?.email);
  const isOwn = !!email && author?.email === email;
  const badge = (
    <View style={[styles.badge, isOwn && styles.own]}>
      <Text style={styles.initial}>{isOwn ? author?.name?.slice(0, 1) : STAFF_INITIAL}</Text>
    </View>
  );
  return (
    <View style={[styles.message, isOwn && styles.atRight]}>
      {!isOwn && badge}
      <View style={styles.words}>
        <View style={[styles.bubble, isOwn && styles.own]}>
          <Html html={body} maxImageWidth={150} style={isOwn ? styles.ownText : styles.text} />
          {!isOwn && (
            <Text tag="h5" style={styles.time}>
              {updated_at}
            </Text>
          )}
        </View>
        {isOwn && (
          <Text tag="h5" style={[styles.time, styles.timeAtRight]}>
            {updated_at}
          </Text>
        )}
        {isOwn && !!attachments?.length && (
          <View style={styles.files}>
            {attachments.map((file) => (
              <PressArea
                key={file.id}
                role="link"
                onPress={() => onOpen(file.id)}
                style={styles.file}
              >
                <Text style={styles.path}>{file.path}</Text>
              </PressArea>
            ))}
          </View>
        )}
      </View>
      {isOwn && badge}
    </View>
  );
}

type ComposerProps = { id: Id; form: Form<Draft>; isSending: boolean; onSend: () => void };

/** The reply field, with photos. Text and photos stay until they have been sent. */
function Composer({ id, form, isSending, onSend }: ComposerProps) {
  const message = useField(form, (draft) => draft.message);
  const files = useField(form, (draft) => draft.files);
  const { sendInboxComment } = useActions(user);
  const canSend = !!message.trim();

  const addFile = ({ uri, type, name, fileName }: MediaRecord) => {
    if (!uri) return;
    const file = { uri, type: type ?? '', name: name ?? fileName };
    form.set({ files: [...form.get().files, file] });
  };
  const send = () => {
    if (!canSend || isSending) return;
    // Keep what the user has typed while the message was being sent.
    const onFinish = () => {
      const now = form.get();
      form.set({
        message: now.message.startsWith(message)
          ? now.message.slice(message.length).trimStart()
          : now.message,
        files: now.files.filter((file) => !files.includes(file)),
      });
    };
    onSend();
    sendInboxComment({ id, body: message, attachments: files, onFinish });
  };

  return (
    <>
      {files.map(({ uri }, index) => {
        const name = `${get('ATTACHMENT')} ${index + 1}`;
        return (
          <View key={index} style={styles.picked}>
            <Text style={styles.pickedName}>{name}</Text>
            <PressArea
              accessibilityLabel={`${get('DELETE')}, ${name}`}
              onPress={() => form.set({ files: files.filter((file) => file.uri !== uri) })}
              style={styles.control}
            >
              <Icon name="close-circle" size={24} color={theme.textColor.danger} />
            </PressArea>
          </View>
        );
      })}
      <View style={styles.bar}>
        <View style={styles.composer}>
          <View style={styles.field}>
            <TextInput
              type="placeholder"
              multiline
              label="Type a message"
              value={message}
              onChangeText={(typed) => form.set({ message: typed })}
              backgroundColor="transparent"
              borderColor="transparent"
              customStyle={styles.fieldAround}
              inputStyle={styles.input}
            />
          </View>
          <Control icon="camera" label="CAMERA" onPress={() => MediaPicker.onOpenCamera(addFile)} />
          <Control
            icon="attach"
            label="GALLERY"
            onPress={() => MediaPicker.onOpenGallery(addFile)}
          />
          {isSending ? (
            <View style={styles.control}>
              <ActivityIndicator color={theme.colors.primary} aria-label={get('LOADING')} />
            </View>
          ) : (
            <Control icon="paper-plane" label="SEND" isHidden={!canSend} onPress={send} />
          )}
        </View>
      </View>
    </>
  );
}

type ControlProps = { icon: string; label: TextKey; isHidden?: boolean; onPress: () => void };

const Control = ({ icon, label, isHidden, onPress }: ControlProps) => (
  <PressArea
    accessibilityLabel={get(label)}
    disabled={isHidden}
    aria-hidden={isHidden}
    onPress={onPress}
    style={[styles.control, isHidden && styles.hidden]}
  >
    <Icon name={icon} size={24} color={theme.colors.primary} />
  </PressArea>
);

const { colors, fonts, textColor, borderColors } = theme;
const circle = moderateScale(30);

const styles = StyleSheet.create({
  subject: { padding: 12, borderBottomWidth: 1, borderColor: borderColors.medium },
  title: { textAlign: 'center', color: colors.dusky, fontFamily: fonts.bold },
  messages: { ...centeredContent, flexGrow: 1, justifyContent: 'flex-end', padding: 12, gap: 14 },
  message: { flexDirection: 'row', alignItems: 'flex-start', gap: 8, maxWidth: '80%' },
  atRight: { alignSelf: 'flex-end', maxWidth: '90%' },
  badge: {
    width: circle,
    height: circle,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: circle / 2,
    backgroundColor: colors.light,
  },
  own: { backgroundColor: colors.lightPrimary },
  initial: { color: colors.primary, fontFamily: fonts.bold },
  words: { flexShrink: 1, gap: 4 },
  bubble: {
    paddingVertical: 10,
    paddingHorizontal: 14,
    borderRadius: 16,
    backgroundColor: colors.light,
  },
  text: { color: colors.dusky },
  ownText: { color: colors.dusky, fontFamily: fonts.bold },
  time: { color: textColor.dark },
  timeAtRight: { textAlign: 'right' },
  files: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'flex-end', columnGap: 12 },
  file: { minHeight: 44, justifyContent: 'center' },
  path: { color: colors.primary, textDecorationLine: 'underline' },
  picked: {
    ...centeredContent,
    flexDirection: 'row',
    alignItems: 'center',
    paddingLeft: 16,
    paddingRight: 8,
  },
  pickedName: { flex: 1, color: colors.hyperlink },
  bar: { backgroundColor: colors.lightPrimary },
  closed: { padding: 16, textAlign: 'center', color: textColor.dark },
  composer: { ...centeredContent, flexDirection: 'row', alignItems: 'flex-end', padding: 8 },
  field: { flex: 1 },
  fieldAround: { marginTop: 0 },
  input: {
    height: 'auto',
    maxHeight: 130,
    paddingHorizontal: 14,
    borderRadius: 22,
    color: colors.dusky,
    backgroundColor: colors.white,
    // On the web, let the field grow with its text. Native fields do so by themselves.
    ...Platform.select({ web: { fieldSizing: 'content' } as object }),
  },
  control: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  hidden: { opacity: 0 },
});
