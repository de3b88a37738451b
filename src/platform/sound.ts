import { type AudioPlayer, createAudioPlayer, setAudioModeAsync } from 'expo-audio';

let player: AudioPlayer | undefined;

/** Sounds are heard also when the phone's switch is set to silent. */
export async function startSound(): Promise<void> {
  await setAudioModeAsync({ playsInSilentMode: true, interruptionMode: 'mixWithOthers' });
}

/** Plays a sound of the app, as `require` gives it, in place of the one that plays. */
export function playSound(sound: number): void {
  player?.remove();
  player = createAudioPlayer(sound);
  player.play();
}
