import { C, UA, URI, WebSocketInterface } from 'jssip';
import type { RTCSession } from 'jssip/lib/RTCSession';
// Run this file at once: on native, it provides the WebRTC API that JsSIP needs. With only the
// named import below, Metro would wait until `openCallSound` is used.
import './callAudio';
import { openCallSound, type CallSound } from './callAudio';
import type { SipCall, SipCallState, SipEndpoint, SipEvents } from './sip';

/**
 * How long to wait for the SIP server to accept the account. A phone may first have to reconnect to
 * its network.
 */
const TIMEOUT_MS = 20_000;

export function createSipClient(line: string, events: SipEvents): SipEndpoint {
  let client: UA | undefined;
  let session: RTCSession | undefined;
  let sound: CallSound | undefined;
  let call: SipCall = {
    id: 1,
    state: 'PJSIP_INV_STATE_CALLING',
    lastStatusCode: null,
    speaker: false,
    muted: false,
  };

  const update = (changes: Partial<SipCall>) => {
    call = { ...call, ...changes };
    events.onCallChanged(call);
  };
  const onState = (state: SipCallState) => () => update({ state });

  const stop = () => {
    client?.stop();
    sound?.close();
  };
  const end = (lastStatusCode: SipCall['lastStatusCode']) => {
    stop();
    events.onCallEnded({ ...call, state: 'PJSIP_INV_STATE_DISCONNECTED', lastStatusCode });
  };

  const setSpeaker = (isOn: boolean) => async () => update({ speaker: sound!.setSpeaker(isOn) });

  return {
    createAccount: ({ name, username, domain, password }) =>
      new Promise((resolve, reject) => {
        const account = { id: 1, registered: true };
        const fail = () => {
          clearTimeout(timeout);
          stop();
          reject(new Error('The SIP server has rejected this account'));
        };
        const timeout = setTimeout(fail, TIMEOUT_MS);
        const user = new UA({
          sockets: new WebSocketInterface(line),
          uri: new URI('sip', username, domain).toString(),
          display_name: name,
          password,
        });
        client = user;
        user.on('registered', () => {
          clearTimeout(timeout);
          events.onRegistration(account);
          resolve(account);
        });
        // Only fail if the server has rejected the account. Without a response, there was a network
        // error, and JsSIP retries until the timeout.
        user.on('registrationFailed', ({ response }) => {
          if (response && !session) fail();
        });
        user.start();
      }),

    call: (_account, destination) =>
      new Promise((resolve, reject) => {
        let isSent = false;
        session = client!.call(destination, {
          mediaConstraints: { audio: true, video: false },
          eventHandlers: {
            peerconnection({ peerconnection }) {
              sound = openCallSound(peerconnection);
              call.speaker = sound.speaker;
            },
            sending() {
              isSent = true;
              update({ state: 'PJSIP_INV_STATE_CALLING' });
              resolve(call);
            },
            progress: onState('PJSIP_INV_STATE_EARLY'),
            accepted: onState('PJSIP_INV_STATE_CONNECTING'),
            confirmed: onState('PJSIP_INV_STATE_CONFIRMED'),
            muted: () => update({ muted: true }),
            unmuted: () => update({ muted: false }),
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
