import { askGeocoder } from './geocoder';
import type { GeocoderResult } from './geocoderService';
import { googleServices } from './googleServices';

const GOOGLE = 'https://places.googleapis.com/';

/** What somebody may live or work at: no towns and no shops. */
const ADDRESS_TYPES = ['street_address', 'premise', 'subpremise', 'route'];

export interface PlaceSuggestion {
  placeID: string;
  /** The address as one line. */
  fullText: string;
}

export interface PlacesFilter {
  type?: 'address';
  /** A two-letter country code. */
  country?: string;
}

export interface Place {
  address: string;
  /** The locality, else the postal town, else empty. */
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
  const named = (type: string) => parts.find(({ types }) => types.includes(type))?.long_name;
  const { lat: latitude, lng: longitude } = geometry.location;
  return { address, city: named('locality') ?? named('postal_town') ?? '', latitude, longitude };
}

/** Suggests places for a text that is still being typed. */
export async function searchPlaces(
  text: string,
  { type, country }: PlacesFilter = {},
): Promise<PlaceSuggestion[]> {
  const { key, standIn } = googleServices;
  const response = await fetch(`${standIn || GOOGLE}v1/places:autocomplete`, {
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
    throw new Error(error?.message ?? `The address service answered ${response.status}`);
  return suggestions.flatMap(({ placePrediction: place }) =>
    place ? { placeID: place.placeId, fullText: place.text.text } : [],
  );
}

/** The address at a position. */
export async function addressOf(position: {
  latitude: number;
  longitude: number;
}): Promise<Place | undefined> {
  return placeOf((await askGeocoder({ latlng: `${position.latitude},${position.longitude}` }))[0]);
}

/** The place of an address. */
export async function positionOf(address: string): Promise<Place | undefined> {
  return placeOf((await askGeocoder({ address }))[0]);
}
