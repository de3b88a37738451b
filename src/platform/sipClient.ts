import { C, UA, URI, WebSocketInterface } from 'jssip';
import type { RTCSession } from 'jssip/lib/RTCSession';
// A phone has none of what browsers make calls with, until this has run.
import './callAudio';
import { openCallSound, type CallSound } from './callAudio';
import type { SipCall, SipCallState, SipEndpoint, SipEvents } from './sip';

/** How long the line may take to let somebody in: a phone first has to find its network again. */
const TIMEOUT_MS = 20_000;

/** A telephone for one call. */
export function openTelephone(line: string, events: SipEvents): SipEndpoint {
  let phone: UA | undefined;
  let session: RTCSession | undefined;
  let sound: CallSound | undefined;
  let call: SipCall = {
    id: 1,
    state: 'PJSIP_INV_STATE_CALLING',
    lastStatusCode: null,
    speaker: false,
    muted: false,
  };

  const report = (more: Partial<SipCall>) => {
    call = { ...call, ...more };
    events.onCallChanged(call);
  };
  const reach = (state: SipCallState) => () => report({ state });

  const stop = () => {
    phone?.stop();
    sound?.close();
  };
  const end = (lastStatusCode: SipCall['lastStatusCode']) => {
    stop();
    events.onCallEnded({ ...call, state: 'PJSIP_INV_STATE_DISCONNECTED', lastStatusCode });
  };

  const setSpeaker = (isOn: boolean) => async () => report({ speaker: sound!.setSpeaker(isOn) });

  return {
    createAccount: ({ name, username, domain, password }) =>
      new Promise((resolve, reject) => {
        const account = { id: 1, registered: true };
        const fail = () => {
          clearTimeout(patience);
          stop();
          reject(new Error('The line does not let this account in'));
        };
        const patience = setTimeout(fail, TIMEOUT_MS);
        const user = new UA({
          sockets: new WebSocketInterface(line),
          uri: new URI('sip', username, domain).toString(),
          display_name: name,
          password,
        });
        phone = user;
        user.on('registered', () => {
          clearTimeout(patience);
          events.onRegistration(account);
          resolve(account);
        });
        // Without an answer it was the network, which is tried again until the patience ends.
        user.on('registrationFailed', ({ response }) => {
          if (response && !session) fail();
        });
        user.start();
      }),

    call: (_account, destination) =>
      new Promise((resolve, reject) => {
        let isSent = false;
        session = phone!.call(destination, {
          mediaConstraints: { audio: true, video: false },
          eventHandlers: {
            peerconnection({ peerconnection }) {
              sound = openCallSound(peerconnection);
              call.speaker = sound.speaker;
            },
            sending() {
              isSent = true;
              report({ state: 'PJSIP_INV_STATE_CALLING' });
              resolve(call);
            },
            progress: reach('PJSIP_INV_STATE_EARLY'),
            accepted: reach('PJSIP_INV_STATE_CONNECTING'),
            confirmed: reach('PJSIP_INV_STATE_CONFIRMED'),
            muted: () => report({ muted: true }),
            unmuted: () => report({ muted: false }),
            ended: ({ cause }) => end(cause === C.causes.BYE ? null : 'PJSIP_SC_REQUEST_TIMEOUT'),
            failed({ cause }) {
              if (isSent) return end(cause === C.causes.BUSY ? 'PJSIP_SC_BUSY_HERE' : null);
              stop();
              reject(new Error(cause));
            },
          },
        });
      }),

    useSpeaker: setSpeaker(true),
    useEarpiece: setSpeaker(false),
    mute: async () => session?.mute({ audio: true }),
    unmute: async () => session?.unmute({ audio: true }),
    hangUp: async () => session?.terminate(),
    stop,
  };
}
