import { useRef, useState } from 'react';
import type { LocationRecord } from './useAddressLookup';

type KnownAddress = { address: string; city: string };

/** Removes the house number, which is the first number. */
const withoutNumber = (address: string) => address.replace(/^(\D*?) ?\d+( ?[a-z]\b)?/i, '$1');

/** Whether the city stands behind the street, such as in "Nygatan 1, 211 37 Malmö, Sverige". */
const namesCity = (address: string, city: string) => {
  const [, ...rest] = address.split(',');
  return ` ${rest.join(' ')} `.includes(` ${city} `);
};

/**
 * Whether the typed address is in the known city: one address begins with the other, or both have
 * the same street and city. The house number can differ.
 */
const isInCityOf = ({ address, city }: KnownAddress, text: string) => {
  const [known, typed] = [address, text].map(withoutNumber);
  if (!known || !city || !typed) return false;
  const [street] = known.split(',');
  return (
    typed.startsWith(known) ||
    known.startsWith(typed) ||
    (typed.startsWith(street) && namesCity(text, city))
  );
};

/**
 * For forms with an address and a city field. When the address changes, the returned function gives
 * the text for the city field: the city of this address, or nothing while it is unknown. A city that
 * the user has typed stays until the user chooses another address.
 */
export const useCityField = (initial: KnownAddress) => {
  const [saved] = useState(initial);
  const known = useRef(saved);
  // If the field has another text than this, the user has typed it.
  const filledIn = useRef(saved.address && saved.city);
  const lastCity = useRef<string | undefined>('');
  return ({ address, city, latitude }: LocationRecord, shownCity: string): string => {
    const isLookingUp = city === undefined;
    const isNew = city !== lastCity.current;
    lastCity.current = city;
    // Ignore the city from the lookup of the saved address: the saved city must stay.
    const isSaved = address === saved.address && !!shownCity;
    const isFound = !!city && isNew && !isSaved && latitude !== undefined;
    if (isFound) known.current = { address, city };
    const isTyped = shownCity !== filledIn.current;
    if (isTyped && !isFound && !isLookingUp) return shownCity;
    const hasCity = !isLookingUp && isInCityOf(known.current, address);
    filledIn.current = hasCity ? known.current.city : '';
    return filledIn.current;
  };
};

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
    return [saved, chosen.current].find((known) => isInCityOf(known, address))?.city ?? '';
  };
};
