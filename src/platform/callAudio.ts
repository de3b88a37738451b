import InCallManager from 'react-native-incall-manager';
import { registerGlobals } from 'react-native-webrtc';

// Calls are made by what browsers have for them; here it comes from a library.
registerGlobals();

/** How the other side of a call is heard. */
export interface CallSound {
  /** Whether all in the room hear it. */
  speaker: boolean;
  /** Gives what came of it. */
  setSpeaker(isOn: boolean): boolean;
  close(): void;
}

/** Held to the ear, the phone darkens; a headset comes first. */
export function openCallSound(_connection: RTCPeerConnection): CallSound {
  InCallManager.start({ media: 'audio' });
  return {
    speaker: false,
    setSpeaker(isOn) {
      // Neither on nor off lets the phone choose: an earpiece may have given way to a headset.
      InCallManager.setForceSpeakerphoneOn((isOn || undefined) as boolean);
      return isOn;
    },
    close: () => InCallManager.stop(),
  };
}
