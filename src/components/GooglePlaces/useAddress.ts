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
  city: string;
  /** Absent when nobody knows where the address is. */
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

/** The address in the field, with its suggestions and its place in the world. */
export function useAddress(options: Options) {
  const [text, setText] = useState(options.address);
  const [suggestions, setSuggestions] = useState<PlaceSuggestion[]>([]);
  const place = useRef<Omit<LocationRecord, 'address'>>({ city: '', latitude: 0, longitude: 0 });
  const turn = useRef(0);
  const stopWatching = useRef(() => {});
  const latest = useRef(options);
  useEffect(() => {
    latest.current = options;
  });

  const report = (address: string) =>
    latest.current.callbackLocation?.({ address, ...place.current });

  /** Whatever is still being looked up for an earlier text no longer counts. */
  const startTurn = () => {
    stopWatching.current();
    const mine = ++turn.current;
    return () => mine === turn.current;
  };

  // Services that fail leave the field as it is: any typed address will do without them.

  const type = (typed: string) => {
    const isLatest = startTurn();
    setText(typed);
    report(typed);
    if (!typed) return setSuggestions([]);
    searchPlaces(typed, latest.current.placesFilter).then(
      (found) => isLatest() && setSuggestions(found),
      () => {},
    );
  };

  const choose = async (address: string) => {
    const isLatest = startTurn();
    const found = await positionOf(address).catch(() => null);
    if (found === null || !isLatest()) return;
    place.current = found
      ? { city: found.city, latitude: found.latitude, longitude: found.longitude }
      : { city: place.current.city };
    report(address);
    setText(address);
    setSuggestions([]);
  };

  const takeFromDevice = () => {
    const isLatest = startTurn();
    const show = async ({ coords: { latitude, longitude } }: Position) => {
      stopWatching.current();
      place.current = { ...place.current, latitude, longitude };
      const found = await addressOf({ latitude, longitude }).catch(() => null);
      if (found === null || !isLatest()) return;
      place.current.city = found?.city ?? '';
      setText(found?.address ?? '');
      report(found?.address ?? '');
    };
    stopWatching.current = watchPosition(
      { highAccuracy: true, timeout: 20_000, maximumAge: 0 },
      (position) => void show(position),
      () => {},
    );
  };

  useEffect(() => {
    const { address, showCurrentLocation, disabled } = latest.current;
    // On Android the question comes with the first address field, whether or not it needs a position.
    if (platform === 'android') askLocationPermission('whenInUse').catch(() => {});
    if (address && !disabled) void choose(address);
    else if (showCurrentLocation && !disabled) takeFromDevice();
    return () => void startTurn();
  }, []);

  return { text, suggestions, type, choose, closeSuggestions: () => setSuggestions([]) };
}
