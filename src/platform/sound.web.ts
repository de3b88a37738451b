import { Asset } from 'expo-asset';

let player: HTMLAudioElement | undefined;

export async function startSound(): Promise<void> {}

export function playSound(sound: number): void {
  player?.pause();
  player = new Audio(Asset.fromModule(sound).uri);
  // Ignore the error: the promise is rejected when the next sound interrupts this one.
  player.play().catch(() => {});
}
