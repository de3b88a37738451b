import type {
  LocationPermission,
  LocationPermissionKind,
  Position,
  PositionOptions,
} from './location';

const optionsFor = ({ highAccuracy, timeout, maximumAge }: PositionOptions) => ({
  enableHighAccuracy: highAccuracy,
  timeout,
  maximumAge,
});

const errorOf = ({ message }: GeolocationPositionError) => new Error(message);

/**
 * Web apps only run while they are open, so the permissions "always" and "whenInUse" are the same.
 */
export async function checkLocationPermission(
  _kind: LocationPermissionKind,
): Promise<LocationPermission> {
  const { state } = await navigator.permissions.query({ name: 'geolocation' });
  return state === 'granted' ? 'authorized' : 'denied';
}

/** Requests a position, because this makes the browser ask the user for the permission. */
export function askLocationPermission(_kind: LocationPermissionKind): Promise<LocationPermission> {
  return new Promise((resolve) => {
    navigator.geolocation.getCurrentPosition(
      () => resolve('authorized'),
      ({ code, PERMISSION_DENIED }) =>
        resolve(code === PERMISSION_DENIED ? 'denied' : 'authorized'),
      { maximumAge: Infinity, timeout: 10_000 },
    );
  });
}

export function currentPosition(options: PositionOptions): Promise<Position> {
  return new Promise((resolve, reject) => {
    navigator.geolocation.getCurrentPosition(
      resolve,
      (error) => reject(errorOf(error)),
      optionsFor(options),
    );
  });
}

export function watchPosition(
  options: PositionOptions,
  onPosition: (position: Position) => void,
  onError: (error: Error) => void,
): () => void {
  const id = navigator.geolocation.watchPosition(
    onPosition,
    (error) => onError(errorOf(error)),
    optionsFor(options),
  );
  return () => navigator.geolocation.clearWatch(id);
}
