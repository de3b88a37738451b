import { type AudioPlayer, createAudioPlayer, setAudioModeAsync } from 'expo-audio';

let player: AudioPlayer | undefined;

/** Makes sounds audible in silent mode. */
export async function startSound(): Promise<void> {
  await setAudioModeAsync({ playsInSilentMode: true, interruptionMode: 'mixWithOthers' });
}

/** Plays a sound, which is the result of `require` for its file. Stops the previous one. */
export function playSound(sound: number): void {
  player?.remove();
  player = createAudioPlayer(sound);
  player.play();
}
