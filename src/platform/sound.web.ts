import { Asset } from 'expo-asset';

let player: HTMLAudioElement | undefined;

export async function startSound(): Promise<void> {}

export function playSound(sound: number): void {
  player?.pause();
  player = new Audio(Asset.fromModule(sound).uri);
  // The next one breaks it off.
  player.play().catch(() => {});
}
