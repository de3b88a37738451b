import { mockDevice } from './mockDevice';

export const Accuracy = { Balanced: 3, High: 4 };

/** Whether the app has requested a permission. Before that, none is granted. */
let isRequested = false;

const whileOpen = async () => ({ granted: isRequested && mockDevice.location.permission !== null });
const always = async () => ({
  granted: isRequested && mockDevice.location.permission === 'always',
});
const request = (permission: typeof always) => () => {
  isRequested = true;
  return permission();
};

export const getForegroundPermissionsAsync = whileOpen;
export const requestForegroundPermissionsAsync = request(whileOpen);
export const getBackgroundPermissionsAsync = always;
export const requestBackgroundPermissionsAsync = request(always);

export const getLastKnownPositionAsync = async () => null;

interface Found {
  coords: typeof mockDevice.location.position;
}

/**
 * Calls back with the device's position. Without a position, never calls back, like a search that
 * finds nothing.
 */
function search(onPosition: (position: Found) => void): void {
  const { permission, position } = mockDevice.location;
  if (!permission || !isRequested) throw new Error('The app has no access to the location');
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
