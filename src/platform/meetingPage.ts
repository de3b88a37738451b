export interface MeetingUser {
  displayName: string;
  email: string;
}

export type MeetingMessage = 'joined' | 'ended' | 'failed';

/** Data as JSON for an inline script. "<" is escaped, as it could close the script tag. */
const toScriptJson = (data: unknown) => JSON.stringify(data).replace(/</g, '\\u003c');

/** An HTML page with the meeting. The Jitsi server of the room provides the script for it. */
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
  const post = (message) => window.ReactNativeWebView.postMessage(message);
  function start() {
    const meeting = new JitsiMeetExternalAPI(${toScriptJson(room.host)}, {
      ...${toScriptJson(options)}, parentNode: document.body, width: '100%', height: '100%',
    });
    meeting.addListener('videoConferenceJoined', () => post('joined'));
    meeting.addListener('readyToClose', () => post('ended'));
    meeting.addListener('participantKickedOut', ({ kicked }) => kicked.local && post('ended'));
  }
</script>
<script src="${room.origin}/external_api.js" onload="start()" onerror="post('failed')"></script>
`;
}
