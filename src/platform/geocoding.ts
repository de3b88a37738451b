/** Addresses and places by Google's web services, or by whatever answers like them. */
const GOOGLE = 'https://maps.googleapis.com/maps/api/';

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

interface Result {
  formatted_address: string;
  address_components: { long_name: string; types: string[] }[];
  geometry: { location: { lat: number; lng: number } };
}

interface Answer {
  status: string;
  error_message?: string;
  predictions?: { place_id: string; description: string }[];
  results?: Result[];
}

let service = { key: '', baseUrl: GOOGLE };

/** Sets the key, and the address (with its closing "/") where the services answer. */
export function startGeocoding({ key, baseUrl }: { key: string; baseUrl?: string }): void {
  service = { key, baseUrl: baseUrl || GOOGLE };
}

async function ask(path: string, query: Record<string, string>): Promise<Answer> {
  const { key, baseUrl } = service;
  const response = await fetch(`${baseUrl}${path}/json?${new URLSearchParams({ ...query, key })}`);
  const answer = (await response.json()) as Answer;
  // Refusals come with HTTP status 200.
  if (answer.status !== 'OK' && answer.status !== 'ZERO_RESULTS') {
    throw new Error(answer.error_message ?? `The address service answered ${answer.status}`);
  }
  return answer;
}

function placeOf(result: Result | undefined): Place | undefined {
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
  const { predictions = [] } = await ask('place/autocomplete', {
    input: text,
    ...(type && { types: type }),
    ...(country && { components: `country:${country.toLowerCase()}` }),
  });
  return predictions.map(({ place_id, description }) => ({
    placeID: place_id,
    fullText: description,
  }));
}

/** The address at a position. */
export async function addressOf(position: {
  latitude: number;
  longitude: number;
}): Promise<Place | undefined> {
  const latlng = `${position.latitude},${position.longitude}`;
  return placeOf((await ask('geocode', { latlng })).results?.[0]);
}

/** The place of an address. */
export async function positionOf(address: string): Promise<Place | undefined> {
  return placeOf((await ask('geocode', { address })).results?.[0]);
}
