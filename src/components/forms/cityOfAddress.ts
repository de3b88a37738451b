import { useRef, useState } from 'react';
import type { LocationRecord } from './useAddressLookup';

/**
 * For forms with a city field. Returns a function that gets a reported location and the current
 * city, and returns the new city: each new address replaces a city that the user has typed.
 */
export const useCityField = () => {
  const lastCity = useRef<string | null | undefined>(null);
  return ({ city, latitude }: LocationRecord, typedCity: string): string => {
    // The lookup of the initial address also returns a city: keep the stored one.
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
 * For forms without a city field. Returns a function that gets a reported location and the previous
 * address, and returns the city. The city is empty if the user has typed an unknown street.
 */
export const useImpliedCity = (initial: KnownAddress) => {
  const [saved] = useState(initial);
  const chosen = useRef(saved);
  return ({ address, city, latitude }: LocationRecord, previousAddress: string): string => {
    // A chosen address is reported twice, the second time with its city. Ignore the city found for
    // the saved address: the same street can exist in another city.
    const isChosen = address === previousAddress && address !== saved.address;
    if (isChosen && city && latitude !== undefined) chosen.current = { address, city };
    return [saved, chosen.current].find((known) => isSameStreet(known, address))?.city ?? '';
  };
};
