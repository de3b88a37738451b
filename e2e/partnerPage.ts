// Simulates the partner agency in browser tests: answers the calls to its phone line. Runs in a
// separate page, for which Metro bundles this file.
import { UA, WebSocketInterface } from 'jssip';
import type { RTCSession } from 'jssip/lib/RTCSession';

const calls: RTCSession[] = [];
let onCall: (call: RTCSession) => void = () => {};

export const partner = {
  /** Signs in to the phone line. Resolves when the SIP server has accepted the account. */
  register: ({ url, uri, password }: { url: string; uri: string; password: string }) =>
    new Promise<void>((resolve) => {
      const client = new UA({ sockets: new WebSocketInterface(url), uri, password });
      client.on('newRTCSession', ({ session }: { session: RTCSession }) => {
        calls.push(session);
        onCall(session);
      });
      client.on('registered', () => resolve());
      client.start();
    }),

  /** Waits until someone calls, and returns the name of the caller's account. */
  waitForCall: async () => {
    const call = calls.at(-1) ?? (await new Promise<RTCSession>((next) => (onCall = next)));
    return call.remote_identity.uri.user;
  },
  answer() {
    const call = calls.at(-1)!;
    call.answer({ mediaConstraints: { audio: true } });
    // Play the received audio: WebRTC doesn't measure the energy of audio that isn't played.
    call.connection.addEventListener('track', ({ streams }) => {
      const loudspeaker = new Audio();
      loudspeaker.srcObject = streams[0];
      void loudspeaker.play();
    });
  },
  reject: () => calls.pop()!.terminate({ status_code: 486 }),
  hasEnded: () => calls.at(-1)!.isEnded(),

  /** Returns the audio energy that the partner agency has received during the call. */
  getReceivedAudio: async () => {
    const stats = await calls.at(-1)!.connection.getStats();
    let energy = 0;
    stats.forEach((each) => (energy += each.type === 'inbound-rtp' ? each.totalAudioEnergy : 0));
    return energy;
  },
};

Object.assign(globalThis, { partner });
