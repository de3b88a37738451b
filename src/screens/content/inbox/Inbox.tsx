import { useEffect, useEffectEvent, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  Html,
  Icon,
  PressArea,
  RecordList,
  SceneFrame,
  Text,
  useLoadFailure,
  useOnReturn,
  htmlToText,
} from '@/components';
import { AppStore } from '@/core/appStore';
import { dateText } from '@/core/dates';
import { Router } from '@/core/router';
import { moderateScale } from '@/core/scaling';
import type { SceneKey } from '@/core/sceneKeys';
import { splitTextFoVoiceOver } from '@/core/screenReaderTexts';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { useActions, useStore } from '@/store/kit';
import { user } from '@/store/user';
import type { Ticket } from '@/store/user/records';
import { DeadlineLine, replyBefore } from './deadline';

const scenes: SceneKey[] = ['subInbox', 'thread'];
const renderTicket = (ticket: Ticket) => <TicketRow ticket={ticket} />;

/** The user's conversations with the agency's staff. */
export function Inbox() {
  const { tickets, isLoading } = useStore(({ user: { inbox, loading } }) => ({
    tickets: inbox,
    isLoading: loading,
  }));
  const { getInbox } = useActions(user);
  const start = useEffectEvent(() => void getInbox());
  useEffect(() => start(), []);
  useOnReturn(() => {
    // If the first load is still running, this one replaces it and needs its spinner.
    AppStore.dispatch({ type: 'USER_GET_INBOX', isReload: !isLoading });
  });
  useLoadOnNewMessage(getInbox);
  return (
    <SceneFrame isTitleTranslationCode={false}>
      <RecordList
        items={tickets}
        renderItem={renderTicket}
        isLoading={isLoading}
        onRefresh={getInbox}
        error={useLoadFailure('USER_GET_INBOX')}
        emptyText={get('NO_DATA')}
        emptyIcon="mail-outline"
      />
    </SceneFrame>
  );
}

/**
 * Reloads the inbox when a new message arrives. Doesn't do so while another tab is open, because
 * the spinner would cover it, or while the conversation is open, which reloads the inbox itself.
 */
function useLoadOnNewMessage(load: () => void) {
  const { notificationId, ticketId } = useStore(({ notifications }) => {
    const newest = notifications.notifications.find(({ data }) => data?.email_id);
    return { notificationId: newest?.id, ticketId: newest?.data?.email_id };
  });
  const handledId = useRef(notificationId);
  useEffect(() => {
    const isInFront = scenes.some((scene) => scene === Router.uncoveredScene());
    const isBeingRead = !!ticketId && Router.params()?.thread?.id === ticketId;
    if (handledId.current !== notificationId && isInFront && !isBeingRead) load();
    handledId.current = notificationId;
  }, [notificationId, ticketId, load]);
}

function TicketRow({ ticket }: { ticket: Ticket }) {
  const { id, requester, title, updated_at, unread_reply, comments, deadline_date } = ticket;
  const name = requester?.name ?? '';
  const time = dateText(updated_at, 'HH:mm');
  const isUnread = (unread_reply ?? 0) > 0;
  const labelParts = [
    name,
    isUnread && get('UNREAD'),
    `#${splitTextFoVoiceOver(id)}`,
    htmlToText(title),
    `at${time}`,
    deadline_date && replyBefore(deadline_date),
  ];
  return (
    <PressArea
      accessibilityLabel={labelParts.filter(Boolean).join(', ')}
      onPress={() => Router.open('thread', { thread: ticket })}
      style={styles.ticket}
    >
      <View style={styles.row}>
        <View style={styles.badge}>
          <Text tag="h3" style={styles.initial}>
            {name.slice(0, 1)}
          </Text>
        </View>
        <View style={styles.words}>
          <View style={styles.head}>
            <Text style={styles.name}>{name}</Text>
            {isUnread && <View testID="unread" style={styles.unread} />}
          </View>
          <Text tag="h5" style={styles.number}>{` #${id}`}</Text>
          <Html html={title} style={styles.title} />
        </View>
        <View style={styles.side}>
          <Text tag="h5" style={styles.time}>
            {time}
          </Text>
          {comments && (
            <View style={styles.count}>
              <Text tag="h5" style={styles.time}>
                {comments.length + 1}
              </Text>
            </View>
          )}
        </View>
        <Icon name="chevron-forward" size={20} color={theme.colors.primary} />
      </View>
      <DeadlineLine deadline={deadline_date} />
    </PressArea>
  );
}

const { colors, fonts, textColor, borderColors } = theme;
const badge = moderateScale(40);

const styles = StyleSheet.create({
  ticket: { borderBottomWidth: 1, borderColor: borderColors.medium },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, padding: 14 },
  badge: {
    width: badge,
    height: badge,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: badge / 2,
    backgroundColor: colors.lightPrimary,
  },
  initial: { color: colors.primary, fontFamily: fonts.bold },
  words: { flex: 1, gap: 2 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flexShrink: 1, color: colors.dusky, fontFamily: fonts.bold },
  unread: { width: 8, height: 8, borderRadius: 4, backgroundColor: '#FF6565' },
  number: { color: textColor.dark },
  title: { color: textColor.dark },
  side: { alignItems: 'flex-end', gap: 6 },
  time: { color: textColor.dark },
  count: {
    minWidth: 24,
    paddingVertical: 2,
    paddingHorizontal: 6,
    alignItems: 'center',
    borderRadius: 6,
    backgroundColor: colors.light,
  },
});
