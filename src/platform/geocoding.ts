import { requestGeocoder } from './geocoder';
import type { GeocoderResult } from './geocoderService';
import { googleServices } from './googleServices';

const GOOGLE = 'https://places.googleapis.com/';

/** The types of places that Google suggests for an address: no towns, no shops. */
const ADDRESS_TYPES = ['street_address', 'premise', 'subpremise', 'route'];

export interface PlaceSuggestion {
  placeID: string;
  fullText: string;
}

export interface PlacesFilter {
  type?: 'address';
  /** A two-letter country code. */
  country?: string;
}

export interface Place {
  address: string;
  /** The town: Google's `locality`, or else its `postal_town`. Empty if the address has neither. */
  city: string;
  latitude: number;
  longitude: number;
}

interface Predictions {
  error?: { message: string };
  suggestions?: { placePrediction?: { placeId: string; text: { text: string } } }[];
}

function placeOf(result: GeocoderResult | undefined): Place | undefined {
  if (!result) return undefined;
  const { formatted_address: address, address_components: parts, geometry } = result;
  const findName = (type: string) => parts.find(({ types }) => types.includes(type))?.long_name;
  const { lat: latitude, lng: longitude } = geometry.location;
  return {
    address,
    city: findName('locality') ?? findName('postal_town') ?? '',
    latitude,
    longitude,
  };
}

export async function searchPlaces(
  text: string,
  { type, country }: PlacesFilter = {},
): Promise<PlaceSuggestion[]> {
  const { key, devServerUrl } = googleServices;
  const response = await fetch(`${devServerUrl || GOOGLE}v1/places:autocomplete`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', 'X-Goog-Api-Key': key },
    body: JSON.stringify({
      input: text,
      ...(type && { includedPrimaryTypes: ADDRESS_TYPES }),
      ...(country && { includedRegionCodes: [country.toLowerCase()] }),
    }),
  });
  const { error, suggestions = [] } = (await response.json()) as Predictions;
  if (!response.ok)
    throw new Error(error?.message ?? `The address service returned ${response.status}`);
  return suggestions.flatMap(({ placePrediction: place }) =>
    place ? { placeID: place.placeId, fullText: place.text.text } : [],
  );
}

export async function addressOf(position: {
  latitude: number;
  longitude: number;
}): Promise<Place | undefined> {
  return placeOf(
    (await requestGeocoder({ latlng: `${position.latitude},${position.longitude}` }))[0],
  );
}

export async function positionOf(address: string): Promise<Place | undefined> {
  return placeOf((await requestGeocoder({ address }))[0]);
}
