import type { CallSound } from './callAudio';

/** A computer has no earpiece: it speaks softly instead. */
const SOFTLY = 0.3;

export function openCallSound(connection: RTCPeerConnection): CallSound {
  const player = new Audio();
  player.autoplay = true;
  connection.addEventListener('track', ({ track }) => {
    player.srcObject = new MediaStream([track]);
  });
  return {
    speaker: true,
    setSpeaker(isOn) {
      player.volume = isOn ? 1 : SOFTLY;
      // Some phones leave the volume to their keys.
      return player.volume === 1;
    },
    close() {
      player.srcObject = null;
    },
  };
}
