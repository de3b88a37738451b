import { mockDevice } from './mockDevice';

export const Accuracy = { Balanced: 3, High: 4 };

/** Until somebody was asked, nothing is granted. */
let isAsked = false;

const whileOpen = async () => ({ granted: isAsked && mockDevice.location.permission !== null });
const always = async () => ({ granted: isAsked && mockDevice.location.permission === 'always' });
const asked = (permission: typeof always) => () => {
  isAsked = true;
  return permission();
};

export const getForegroundPermissionsAsync = whileOpen;
export const requestForegroundPermissionsAsync = asked(whileOpen);
export const getBackgroundPermissionsAsync = always;
export const requestBackgroundPermissionsAsync = asked(always);

export const getLastKnownPositionAsync = async () => null;

interface Found {
  coords: typeof mockDevice.location.position;
}

/** Without a position the phone goes on looking for one. */
function search(onPosition: (position: Found) => void): void {
  const { permission, position } = mockDevice.location;
  if (!permission || !isAsked) throw new Error('The location may not be used');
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
