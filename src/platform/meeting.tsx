import { useEffect, useMemo, useRef } from 'react';

import { type MeetingMessage, meetingPage, type MeetingUser } from './meetingPage';
import { meetingRoom } from './meetingRoom';
import { WebView } from './webview';

export interface MeetingProps extends MeetingUser {
  /** The room's address. */
  url: string;
  onJoined?(): void;
  /** The user has left, or was asked to leave. */
  onEnded(): void;
  /** The room can't be reached. */
  onFailed(): void;
}

/** A video meeting that fills its place; taking it away ends the call. */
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

  function hear(message: string): void {
    const steps: Record<MeetingMessage, (() => void) | undefined> = {
      joined: onJoined,
      ended: onEnded,
      failed: onFailed,
    };
    steps[message as MeetingMessage]?.();
  }

  if (!source) return null;
  return (
    <WebView source={source} title={displayName} mayRecord onMessage={hear} onError={onFailed} />
  );
}
