import { googleServices } from './googleServices';

const GOOGLE = 'https://maps.googleapis.com/maps/api/';

export interface GeocoderResult {
  formatted_address: string;
  address_components: { long_name: string; types: string[] }[];
  geometry: { location: { lat: number; lng: number } };
}

/** An address, or a position ("latitude,longitude"). */
export type GeocoderRequest = { address: string } | { latlng: string };

interface ResponseBody {
  status: string;
  error_message?: string;
  results?: GeocoderResult[];
}

/** Returns the best match first, or an empty list if there is none. */
export async function requestGeocoder(request: GeocoderRequest): Promise<GeocoderResult[]> {
  const { key, devServerUrl } = googleServices;
  const query = new URLSearchParams({ ...request, key });
  const response = await fetch(`${devServerUrl || GOOGLE}geocode/json?${query}`);
  const { status, error_message, results = [] } = (await response.json()) as ResponseBody;
  // Google also sends errors with the HTTP status 200, so check the status in the body.
  if (status !== 'OK' && status !== 'ZERO_RESULTS')
    throw new Error(error_message ?? `The address service returned ${status}`);
  return results;
}
