import { googleServices } from './googleServices';

const GOOGLE = 'https://maps.googleapis.com/maps/api/';

/** What is known of one place, by Google's names. */
export interface GeocoderResult {
  formatted_address: string;
  address_components: { long_name: string; types: string[] }[];
  geometry: { location: { lat: number; lng: number } };
}

/** Either an address or a position ("latitude,longitude"). */
export type GeocoderQuestion = { address: string } | { latlng: string };

interface Answer {
  status: string;
  error_message?: string;
  results?: GeocoderResult[];
}

/** The best-known places first; none when nobody knows one. */
export async function askGeocoderService(question: GeocoderQuestion): Promise<GeocoderResult[]> {
  const { key, standIn } = googleServices;
  const query = new URLSearchParams({ ...question, key });
  const response = await fetch(`${standIn || GOOGLE}geocode/json?${query}`);
  const { status, error_message, results = [] } = (await response.json()) as Answer;
  // Refusals come with HTTP status 200.
  if (status !== 'OK' && status !== 'ZERO_RESULTS')
    throw new Error(error_message ?? `The address service answered ${status}`);
  return results;
}
