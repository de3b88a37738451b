import { useEffect, useMemo, useRef } from 'react';

import { type MeetingDetails, type MeetingMessage, meetingPage } from './meetingPage';
import { WebView } from './webview';

export interface MeetingProps extends MeetingDetails {
  onJoined?(): void;
  /** The user has left, or was asked to leave. */
  onEnded(): void;
  /** The meeting's server can't be reached. */
  onFailed(): void;
}

/** A video meeting that fills its place; taking it away ends the call. */
export function Meeting({ url, displayName, email, onJoined, onEnded, onFailed }: MeetingProps) {
  const page = useMemo(() => meetingPage({ url, displayName, email }), [url, displayName, email]);
  const fail = useRef(onFailed);
  useEffect(() => {
    fail.current = onFailed;
  });
  useEffect(() => {
    if (!page) fail.current();
  }, [page]);

  function hear(message: string): void {
    if (message === ('joined' satisfies MeetingMessage)) onJoined?.();
    if (message === ('ended' satisfies MeetingMessage)) onEnded();
    if (message === ('failed' satisfies MeetingMessage)) onFailed();
  }

  if (!page) return null;
  return <WebView source={page} title={displayName} onMessage={hear} onError={onFailed} />;
}
