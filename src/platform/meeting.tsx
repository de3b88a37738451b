import { useEffect, useMemo, useRef } from 'react';

import { type MeetingMessage, meetingPage, type MeetingUser } from './meetingPage';
import { meetingRoom } from './meetingRoom';
import { WebView } from './webview';

export interface MeetingProps extends MeetingUser {
  url: string;
  onJoined?(): void;
  /** Called when the user has left the meeting, or was removed from it. */
  onEnded(): void;
  onFailed(): void;
}

/** A Jitsi meeting that fills its parent. Unmounting it ends the call. */
export function Meeting({ url, displayName, email, onJoined, onEnded, onFailed }: MeetingProps) {
  const source = useMemo(() => {
    const room = meetingRoom(url);
    return room && { html: meetingPage(room, { displayName, email }), baseUrl: room.origin };
  }, [url, displayName, email]);

  const fail = useRef(onFailed);
  useEffect(() => {
    fail.current = onFailed;
  });
  useEffect(() => {
    if (!source) fail.current();
  }, [source]);

  function onMessage(message: string): void {
    const handlers: Record<MeetingMessage, (() => void) | undefined> = {
      joined: onJoined,
      ended: onEnded,
      failed: onFailed,
    };
    handlers[message as MeetingMessage]?.();
  }

  if (!source) return null;
  return (
    <WebView
      source={source}
      title={displayName}
      mayRecord
      onMessage={onMessage}
      onError={onFailed}
    />
  );
}
