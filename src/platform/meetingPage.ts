export interface MeetingDetails {
  /** The room's address. */
  url: string;
  displayName: string;
  email: string;
}

/** What the page posts to the app. */
export type MeetingMessage = 'joined' | 'ended' | 'failed';

/** Data for a script in a page: "<" could end the script. */
const literal = (data: unknown) => JSON.stringify(data).replace(/</g, '\\u003c');

function parsed(url: string): URL | null {
  try {
    return new URL(url);
  } catch {
    return null;
  }
}

/**
 * A page that holds the meeting, by the kit that the room's own server offers for this; null when
 * the address is none of a room.
 */
export function meetingPage(details: MeetingDetails): { html: string; baseUrl: string } | null {
  const { url, displayName, email } = details;
  const room = parsed(url);
  if (!room || !/^https?:$/.test(room.protocol)) return null;
  const options = {
    roomName: decodeURIComponent(room.pathname.slice(1)),
    jwt: room.searchParams.get('jwt') ?? undefined,
    userInfo: { displayName, email },
    configOverwrite: { disableDeepLinking: true, prejoinConfig: { enabled: false } },
  };
  const html = `<!doctype html>
<meta name="viewport" content="width=device-width, initial-scale=1">
<style>html, body { height: 100%; margin: 0; background: #000 }</style>
<body>
<script>
  const app = window.ReactNativeWebView ?? window.parent;
  const tell = (message) => app.postMessage(message, '*');
  function start() {
    const options = ${literal(options)};
    const meeting = new JitsiMeetExternalAPI(${literal(room.host)}, {
      ...options, parentNode: document.body, width: '100%', height: '100%',
    });
    meeting.addListener('videoConferenceJoined', () => tell('joined'));
    meeting.addListener('readyToClose', () => tell('ended'));
    meeting.addListener('participantKickedOut', ({ kicked }) => kicked.local && tell('ended'));
  }
</script>
<script src=${literal(`${room.origin}/external_api.js`)} onload="start()" onerror="tell('failed')"></script>
`;
  return { html, baseUrl: room.origin };
}
