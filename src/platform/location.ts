import * as Location from 'expo-location';

/** "always" also covers the app in the background. */
export type LocationPermissionKind = 'always' | 'whenInUse';
export type LocationPermission = 'authorized' | 'denied';

export interface Position {
  coords: { latitude: number; longitude: number };
}

export interface PositionOptions {
  highAccuracy?: boolean;
  /** Milliseconds to wait for a position. */
  timeout: number;
  /** The age in milliseconds up to which an earlier position will do. */
  maximumAge: number;
}

const answer = ({ granted }: { granted: boolean }): LocationPermission =>
  granted ? 'authorized' : 'denied';

const accuracyOf = ({ highAccuracy }: PositionOptions) =>
  highAccuracy ? Location.Accuracy.High : Location.Accuracy.Balanced;

const tooLate = () => new Error('The position could not be found in time');

export async function checkLocationPermission(
  kind: LocationPermissionKind,
): Promise<LocationPermission> {
  return answer(
    kind === 'always'
      ? await Location.getBackgroundPermissionsAsync()
      : await Location.getForegroundPermissionsAsync(),
  );
}

export async function askLocationPermission(
  kind: LocationPermissionKind,
): Promise<LocationPermission> {
  // Android takes people out of the app for a moment even for what they granted long ago.
  if ((await checkLocationPermission(kind)) === 'authorized') return 'authorized';
  // The system grants "always" only to an app that may already use the location while open.
  const whileOpen = answer(await Location.requestForegroundPermissionsAsync());
  if (kind === 'whenInUse' || whileOpen === 'denied') return whileOpen;
  return answer(await Location.requestBackgroundPermissionsAsync());
}

/** A phone refuses the position to an app that never asked for it. */
const askOnce = () => askLocationPermission('whenInUse');

export async function currentPosition(options: PositionOptions): Promise<Position> {
  const { timeout, maximumAge } = options;
  await askOnce();
  const known =
    maximumAge > 0 && (await Location.getLastKnownPositionAsync({ maxAge: maximumAge }));
  if (known) return known;
  let timer: ReturnType<typeof setTimeout>;
  const late = new Promise<never>((_resolve, reject) => {
    timer = setTimeout(() => reject(tooLate()), timeout);
  });
  const found = Location.getCurrentPositionAsync({ accuracy: accuracyOf(options) });
  return Promise.race([found, late]).finally(() => clearTimeout(timer));
}

/** Reports every new position until the answer is called; an error when the first one is late. */
export function watchPosition(
  options: PositionOptions,
  onPosition: (position: Position) => void,
  onError: (error: Error) => void,
): () => void {
  let watching = true;
  let subscription: Location.LocationSubscription | undefined;
  const timer = setTimeout(() => fail(tooLate()), options.timeout);

  function fail(error: Error): void {
    clearTimeout(timer);
    if (watching) onError(error);
  }

  async function start(): Promise<void> {
    await askOnce();
    const started = await Location.watchPositionAsync(
      { accuracy: accuracyOf(options) },
      (position) => {
        clearTimeout(timer);
        if (watching) onPosition(position);
      },
      (reason) => fail(new Error(reason)),
    );
    if (watching) subscription = started;
    else started.remove();
  }
  start().catch(fail);

  return () => {
    watching = false;
    clearTimeout(timer);
    subscription?.remove();
  };
}
