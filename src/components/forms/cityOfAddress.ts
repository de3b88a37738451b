import { useRef, useState } from 'react';
import type { LocationRecord } from './useAddressLookup';

/**
 * For forms with an address and a city field. When the address changes, the returned function gives
 * the text for the city field: empty during the lookup, then the city found, or else the typed one.
 */
export const useCityField = () => {
  const lastCity = useRef<string | null | undefined>(null);
  return ({ city, latitude }: LocationRecord, typedCity: string): string => {
    // Ignore the city from the lookup of the initial address: the saved city must stay.
    const isInitial = lastCity.current === null && !!typedCity;
    const isNew = city !== lastCity.current;
    lastCity.current = city;
    const isLookingUp = city === undefined;
    if (isLookingUp) return '';
    return city && isNew && !isInitial && latitude !== undefined ? city : typedCity;
  };
};

type KnownAddress = { address: string; city: string };

/** Whether the text begins with the known street. The number and the floor can differ. */
const isSameStreet = ({ address, city }: KnownAddress, text: string) =>
  !!address && !!city && text.startsWith(address.replace(/\d+( ?\D)?$/, ''));

/**
 * For forms without a city field. Returns a function that finds the city of an entered location.
 * The city is empty if the user has typed an unknown street.
 */
export const useImpliedCity = (initial: KnownAddress) => {
  const [saved] = useState(initial);
  const chosen = useRef(saved);
  return ({ address, city, latitude }: LocationRecord, previousAddress: string): string => {
    // After the user chooses an address, a second report contains its city: remember it. Keep the
    // city of the saved address: the lookup may find a street of the same name elsewhere.
    const isChosen = address === previousAddress && address !== saved.address;
    if (isChosen && city && latitude !== undefined) chosen.current = { address, city };
    return [saved, chosen.current].find((known) => isSameStreet(known, address))?.city ?? '';
  };
};
