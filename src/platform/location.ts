import * as Location from 'expo-location';

/** "always" lets the app read the location in the background as well. */
export type LocationPermissionKind = 'always' | 'whenInUse';
export type LocationPermission = 'authorized' | 'denied';

export interface Position {
  coords: { latitude: number; longitude: number };
}

export interface PositionOptions {
  highAccuracy?: boolean;
  /** How long to wait for a position, in ms. */
  timeout: number;
  /** The maximum age of a cached position, in ms. */
  maximumAge: number;
}

const statusOf = ({ granted }: { granted: boolean }): LocationPermission =>
  granted ? 'authorized' : 'denied';

const accuracyOf = ({ highAccuracy }: PositionOptions) =>
  highAccuracy ? Location.Accuracy.High : Location.Accuracy.Balanced;

const timeoutError = () => new Error('The position could not be found in time');

export async function checkLocationPermission(
  kind: LocationPermissionKind,
): Promise<LocationPermission> {
  return statusOf(
    kind === 'always'
      ? await Location.getBackgroundPermissionsAsync()
      : await Location.getForegroundPermissionsAsync(),
  );
}

export async function askLocationPermission(
  kind: LocationPermissionKind,
): Promise<LocationPermission> {
  // Don't request a permission that is already granted: on Android, even this briefly sends the app
  // to the background.
  if ((await checkLocationPermission(kind)) === 'authorized') return 'authorized';
  // iOS and Android only grant "always" to an app that already has "whenInUse".
  const foreground = statusOf(await Location.requestForegroundPermissionsAsync());
  if (kind === 'whenInUse' || foreground === 'denied') return foreground;
  return statusOf(await Location.requestBackgroundPermissionsAsync());
}

/** The system only returns positions after the app has requested the permission. */
const ensurePermission = () => askLocationPermission('whenInUse');

export async function currentPosition(options: PositionOptions): Promise<Position> {
  const { timeout, maximumAge } = options;
  await ensurePermission();
  const cached =
    maximumAge > 0 && (await Location.getLastKnownPositionAsync({ maxAge: maximumAge }));
  if (cached) return cached;
  let timer: ReturnType<typeof setTimeout>;
  const timedOut = new Promise<never>((_resolve, reject) => {
    timer = setTimeout(() => reject(timeoutError()), timeout);
  });
  const found = Location.getCurrentPositionAsync({ accuracy: accuracyOf(options) });
  return Promise.race([found, timedOut]).finally(() => clearTimeout(timer));
}

/**
 * Reports each new position, or an error if the first one isn't found in time. Returns a function
 * to stop.
 */
export function watchPosition(
  options: PositionOptions,
  onPosition: (position: Position) => void,
  onError: (error: Error) => void,
): () => void {
  let isWatching = true;
  let subscription: Location.LocationSubscription | undefined;
  const timer = setTimeout(() => fail(timeoutError()), options.timeout);

  function fail(error: Error): void {
    clearTimeout(timer);
    if (isWatching) onError(error);
  }

  async function start(): Promise<void> {
    await ensurePermission();
    const started = await Location.watchPositionAsync(
      { accuracy: accuracyOf(options) },
      (position) => {
        clearTimeout(timer);
        if (isWatching) onPosition(position);
      },
      (reason) => fail(new Error(reason)),
    );
    if (isWatching) subscription = started;
    else started.remove();
  }
  start().catch(fail);

  return () => {
    isWatching = false;
    clearTimeout(timer);
    subscription?.remove();
  };
}
