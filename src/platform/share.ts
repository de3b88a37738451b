import { shareAsync } from 'expo-sharing';

/** Offers a file of the app to the device's other apps. */
export async function shareFile(path: string, mimeType?: string): Promise<void> {
  await shareAsync(path, { mimeType });
}
