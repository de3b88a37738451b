export interface MeetingUser {
  displayName: string;
  email: string;
}

/** What the page posts to the app. */
export type MeetingMessage = 'joined' | 'ended' | 'failed';

/** Data for a script in a page: "<" could end the script. */
const literal = (data: unknown) => JSON.stringify(data).replace(/</g, '\\u003c');

/** A page that holds the meeting, by the kit that the room's own server offers for this. */
export function meetingPage(room: URL, user: MeetingUser): string {
  const options = {
    roomName: decodeURIComponent(room.pathname.slice(1)),
    jwt: room.searchParams.get('jwt') ?? undefined,
    userInfo: user,
    configOverwrite: { disableDeepLinking: true, prejoinConfig: { enabled: false } },
  };
  return `<!doctype html>
<meta name="viewport" content="width=device-width, initial-scale=1">
<style>html, body { height: 100%; margin: 0; background: #000 }</style>
<body>
<script>
  const tell = (message) => window.ReactNativeWebView.postMessage(message);
  function start() {
    const meeting = new JitsiMeetExternalAPI(${literal(room.host)}, {
      ...${literal(options)}, parentNode: document.body, width: '100%', height: '100%',
    });
    meeting.addListener('videoConferenceJoined', () => tell('joined'));
    meeting.addListener('readyToClose', () => tell('ended'));
    meeting.addListener('participantKickedOut', ({ kicked }) => kicked.local && tell('ended'));
  }
</script>
<script src="${room.origin}/external_api.js" onload="start()" onerror="tell('failed')"></script>
`;
}
