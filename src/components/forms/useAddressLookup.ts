import { useEffect, useRef, useState } from 'react';
import { platform } from '@/platform/device';
import {
  addressOf,
  positionOf,
  searchPlaces,
  type PlacesFilter,
  type PlaceSuggestion,
} from '@/platform/geocoding';
import { askLocationPermission, watchPosition, type Position } from '@/platform/location';

export type LocationRecord = {
  address: string;
  /** Undefined while the position of a chosen address is being looked up. */
  city?: string;
  /**
   * 0 before any address is chosen or found. Undefined while the position of a chosen address is
   * unknown.
   */
  latitude?: number;
  longitude?: number;
};

type Options = {
  address: string;
  showCurrentLocation: boolean;
  placesFilter: PlacesFilter;
  disabled: boolean;
  callbackLocation?: (location: LocationRecord) => void;
};

export function useAddressLookup(options: Options) {
  const [text, setText] = useState(options.address);
  const [suggestions, setSuggestions] = useState<PlaceSuggestion[]>([]);
  const lastFoundPlace = useRef<Omit<LocationRecord, 'address'>>({
    city: '',
    latitude: 0,
    longitude: 0,
  });
  const latestOptions = useRef(options);
  useEffect(() => {
    latestOptions.current = options;
  });

  const report = (location: LocationRecord) => latestOptions.current.callbackLocation?.(location);

  const lookups = useRef(0);
  const stopWatchingPosition = useRef(() => {});
  /**
   * Call this before each lookup, to make earlier ones stale. Returns a function that tells whether
   * the lookup is still the latest.
   */
  const startLookup = () => {
    stopWatchingPosition.current();
    const id = ++lookups.current;
    return () => id === lookups.current;
  };

  // The following functions ignore failures of the address services, because any typed address can
  // be used.

  const changeText = (typed: string) => {
    const isLatest = startLookup();
    setText(typed);
    report({ address: typed, ...lastFoundPlace.current });
    if (!typed) return setSuggestions([]);
    searchPlaces(typed, latestOptions.current.placesFilter).then(
      (found) => isLatest() && setSuggestions(found),
      () => {},
    );
  };

  const lookUpPosition = async (address: string) => {
    const isLatest = startLookup();
    const found = await positionOf(address).catch(() => null);
    if (found === null || !isLatest()) return;
    lastFoundPlace.current = found
      ? { city: found.city, latitude: found.latitude, longitude: found.longitude }
      : { city: lastFoundPlace.current.city };
    report({ address, ...lastFoundPlace.current });
  };

  /**
   * Reports a chosen address at once, and again with its position: if the user submits the form in
   * between, it already contains the address.
   */
  const chooseAddress = (address: string) => {
    setText(address);
    setSuggestions([]);
    lastFoundPlace.current = { city: lastFoundPlace.current.city };
    report({ address });
    void lookUpPosition(address);
  };

  const startFromDevicePosition = () => {
    const isLatest = startLookup();
    const lookUpAddress = async ({ coords: { latitude, longitude } }: Position) => {
      stopWatchingPosition.current();
      lastFoundPlace.current = { ...lastFoundPlace.current, latitude, longitude };
      const found = await addressOf({ latitude, longitude }).catch(() => null);
      if (found === null || !isLatest()) return;
      const address = found?.address ?? '';
      lastFoundPlace.current.city = found?.city ?? '';
      setText(address);
      report({ address, ...lastFoundPlace.current });
    };
    stopWatchingPosition.current = watchPosition(
      { highAccuracy: true, timeout: 20_000, maximumAge: 0 },
      (position) => void lookUpAddress(position),
      () => {},
    );
  };

  useEffect(() => {
    const { address, showCurrentLocation, disabled } = latestOptions.current;
    // On Android, every address field asks for the location permission, even without
    // `showCurrentLocation`.
    if (platform === 'android') askLocationPermission('whenInUse').catch(() => {});
    if (address && !disabled) void lookUpPosition(address);
    else if (showCurrentLocation && !disabled) startFromDevicePosition();
    return () => void startLookup();
  }, []);

  const closeSuggestions = () => setSuggestions([]);
  return { text, suggestions, changeText, chooseAddress, closeSuggestions };
}
