import { phone } from './phone';

export const Accuracy = { Balanced: 3, High: 4 };

const whileOpen = async () => ({ granted: phone.location.permission !== null });
const always = async () => ({ granted: phone.location.permission === 'always' });

export const getForegroundPermissionsAsync = whileOpen;
export const requestForegroundPermissionsAsync = whileOpen;
export const getBackgroundPermissionsAsync = always;
export const requestBackgroundPermissionsAsync = always;

export const getLastKnownPositionAsync = async () => null;

interface Found {
  coords: typeof phone.location.position;
}

/** Without a position the phone goes on looking for one. */
function search(onPosition: (position: Found) => void): void {
  const { permission, position } = phone.location;
  if (!permission) throw new Error('The location may not be used');
  if (position) setTimeout(() => onPosition({ coords: position }));
}

export const getCurrentPositionAsync = () => new Promise<Found>(search);

export async function watchPositionAsync(
  _options: object,
  onPosition: (position: Found) => void,
): Promise<{ remove(): void }> {
  search(onPosition);
  return { remove: () => {} };
}
