// The partner's end of the line: runs in a page of its own, as Metro bundles it.
import { UA, WebSocketInterface } from 'jssip';
import type { RTCSession } from 'jssip/lib/RTCSession';

const calls: RTCSession[] = [];
let ring: (call: RTCSession) => void = () => {};

export const partner = {
  /** Waits until the line knows who answers here. */
  register: (line: string, uri: string, password: string) =>
    new Promise<void>((registered) => {
      const phone = new UA({ sockets: new WebSocketInterface(line), uri, password });
      phone.on('newRTCSession', ({ session }: { session: RTCSession }) => {
        calls.push(session);
        ring(session);
      });
      phone.on('registered', () => registered());
      phone.start();
    }),

  /** Waits until somebody calls, and gives their name. */
  rings: async () => {
    const call = calls.at(-1) ?? (await new Promise<RTCSession>((next) => (ring = next)));
    return call.remote_identity.uri.user;
  },
  answer() {
    const call = calls.at(-1)!;
    call.answer({ mediaConstraints: { audio: true } });
    // What nobody listens to is not measured.
    call.connection.addEventListener('track', ({ streams }) => {
      const loudspeaker = new Audio();
      loudspeaker.srcObject = streams[0];
      void loudspeaker.play();
    });
  },
  refuse: () => calls.pop()!.terminate({ status_code: 486 }),
  isOver: () => calls.at(-1)!.isEnded(),

  /** How much sound has come through so far. */
  heard: async () => {
    const stats = await calls.at(-1)!.connection.getStats();
    let energy = 0;
    stats.forEach((each) => (energy += each.type === 'inbound-rtp' ? each.totalAudioEnergy : 0));
    return energy;
  },
};

Object.assign(globalThis, { partner });
