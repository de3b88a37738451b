import type { CallSound } from './callAudio';

/**
 * The volume when the loudspeaker is off: computers have no earpiece that could be used instead.
 */
const LOW_VOLUME = 0.3;

export function openCallSound(connection: RTCPeerConnection): CallSound {
  const player = new Audio();
  player.autoplay = true;
  connection.addEventListener('track', ({ track }) => {
    player.srcObject = new MediaStream([track]);
  });
  return {
    speaker: true,
    setSpeaker(isOn) {
      player.volume = isOn ? 1 : LOW_VOLUME;
      // Returns the actual state: iOS Safari ignores `volume`, so the speaker stays on.
      return player.volume === 1;
    },
    close() {
      player.srcObject = null;
    },
  };
}
