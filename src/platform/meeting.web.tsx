import { useEffect, useRef } from 'react';

import type { MeetingProps } from './meeting';
import { meetingRoom } from './meetingRoom';

/** Jitsi marks the messages between the iframe and the page with this name. */
const SCOPE = 'jitsi_meet_external_api_0';

const TIMEOUT_MS = 30_000;

interface RoomMessage {
  scope: string;
  method: string;
  params?: { type?: string; data?: { name?: string; kicked?: { local?: boolean } } };
}

function read(data: unknown): RoomMessage | undefined {
  try {
    const message = JSON.parse(String(data));
    return message?.scope === SCOPE ? message : undefined;
  } catch {
    return undefined;
  }
}

/** The URL of the room. Jitsi reads the user's name and the settings from its hash. */
function urlOf(room: URL, { displayName, email }: MeetingProps): string {
  const settings = {
    jitsi_meet_external_api_id: 0,
    'userInfo.displayName': displayName,
    'userInfo.email': email,
    'config.disableDeepLinking': true,
    'config.prejoinConfig.enabled': false,
  };
  const pairs = Object.entries(settings).map(
    ([name, value]) => `${name}=${encodeURIComponent(JSON.stringify(value))}`,
  );
  return `${room.origin}${room.pathname}${room.search}#${pairs.join('&')}`;
}

export function Meeting(props: MeetingProps) {
  const room = meetingRoom(props.url);
  const frame = useRef<HTMLIFrameElement>(null);
  const latest = useRef(props);
  useEffect(() => {
    latest.current = props;
  });

  useEffect(() => {
    // Fail after a timeout: an iframe doesn't report that it can't be loaded, but Jitsi sends a
    // message as soon as it is ready.
    const timeout = setTimeout(() => latest.current.onFailed(), TIMEOUT_MS);
    function onMessage({ source, data }: MessageEvent): void {
      const message = source === frame.current?.contentWindow ? read(data) : undefined;
      if (!message) return;
      clearTimeout(timeout);
      // Send Jitsi's first message back: before that, it sends no events.
      if (message.method === '__ready__')
        (source as Window).postMessage(data, { targetOrigin: '*' });
      const { name, kicked } = message.params?.data ?? {};
      if (name === 'video-conference-joined') latest.current.onJoined?.();
      if (name === 'video-ready-to-close') latest.current.onEnded();
      if (name === 'participant-kicked-out' && kicked?.local) latest.current.onEnded();
    }
    window.addEventListener('message', onMessage);
    return () => {
      clearTimeout(timeout);
      window.removeEventListener('message', onMessage);
    };
  }, []);

  const isValid = room !== null;
  useEffect(() => {
    if (!isValid) latest.current.onFailed();
  }, [isValid]);

  if (!room) return null;
  return (
    <iframe
      ref={frame}
      src={urlOf(room, props)}
      title={props.displayName}
      allow="autoplay; camera; clipboard-write; display-capture; microphone"
      style={{ border: 0, flex: 1, width: '100%', height: '100%' }}
    />
  );
}
