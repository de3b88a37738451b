/*
 * Returns whichever is newer, the opened or the stored ticket, and requests unread messages while
 * the conversation is visible. A new notification, focus, a return to the foreground and a retry
 * after failure all run the same `update`. It skips a notification already handled unless the last
 * load failed.
 */
import { useEffect, useEffectEvent, useRef } from 'react';
import { AppState } from 'react-native';
import { useIsInFront, useSceneEvent } from '@/components';
import { onForeground } from '@/platform/appState';
import { useActions, useStore } from '@/store/kit';
import { user } from '@/store/user';
import type { Id, Ticket } from '@/store/user/records';

/**
 * Returns the current version of an opened conversation. Loads new messages, and marks them as
 * read.
 */
export function useLatestTicket(opened: Ticket): Ticket {
  const { id } = opened;
  const { loaded, notificationId } = useStore(({ user: { inbox }, notifications }) => ({
    loaded: inbox.find((ticket) => ticket.id === id),
    notificationId: notifications.notifications.find(({ data }) => data?.email_id === id)?.id,
  }));
  useMarkAsRead(id, notificationId);
  // Timestamps in this format compare as text: loaded 10:20:00 beats opened 10:15:00 on the same
  // day.
  return loaded && loaded.updated_at >= opened.updated_at ? loaded : opened;
}

const RETRY_DELAY_MS = 30_000;

/** Loads new messages and marks them as read, as soon as the user can see the conversation. */
function useMarkAsRead(id: Id, notificationId: unknown) {
  const { unreadInbox } = useActions(user);
  const isInFront = useIsInFront();
  const failure = useStore(({ loads }) => loads.failed.USER_UNREAD_INBOX);
  const handledId = useRef<unknown>(null);
  const update = () => {
    const isVisible = isInFront() && AppState.currentState !== 'background';
    // The ref starts as null but a missing notification gives undefined, so the first visible run
    // loads anyway.
    const isHandled = handledId.current === notificationId && failure === undefined;
    if (isHandled || !isVisible) return;
    // Recorded only once visible, so a skipped run stays pending.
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
