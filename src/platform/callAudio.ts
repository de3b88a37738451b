import InCallManager from 'react-native-incall-manager';
import { registerGlobals } from 'react-native-webrtc';

// JsSIP needs the WebRTC API of browsers. On native, `react-native-webrtc` provides it.
registerGlobals();

export interface CallSound {
  speaker: boolean;
  /** Turns the loudspeaker on or off, and returns its new state. */
  setSpeaker(isOn: boolean): boolean;
  close(): void;
}

/**
 * InCallManager uses a connected headset or else the earpiece, and turns the screen off while the
 * phone is held to the ear.
 */
export function openCallSound(_connection: RTCPeerConnection): CallSound {
  InCallManager.start({ media: 'audio' });
  return {
    speaker: false,
    setSpeaker(isOn) {
      // `undefined` selects the output automatically. `false` would ignore a connected headset.
      InCallManager.setForceSpeakerphoneOn((isOn || undefined) as boolean);
      return isOn;
    },
    close: () => InCallManager.stop(),
  };
}
