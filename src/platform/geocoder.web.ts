import { importLibrary, setOptions } from '@googlemaps/js-api-loader';
import { askGeocoderService, type GeocoderQuestion, type GeocoderResult } from './geocoderService';
import { googleServices } from './googleServices';

let isReady = false;

/** The service refuses keys that are bound to a site, as a page's key should be: Google's script takes them. */
export async function askGeocoder(question: GeocoderQuestion): Promise<GeocoderResult[]> {
  const { key, standIn } = googleServices;
  if (standIn) return askGeocoderService(question);
  if (!isReady) setOptions({ key });
  isReady = true;
  const { Geocoder } = await importLibrary('geocoding');
  const [lat, lng] = 'latlng' in question ? question.latlng.split(',').map(Number) : [];
  const request = 'latlng' in question ? { location: { lat, lng } } : question;
  try {
    const { results } = await new Geocoder().geocode(request);
    // Positions become plain numbers.
    return JSON.parse(JSON.stringify(results));
  } catch (failure) {
    if ((failure as { code?: string }).code === 'ZERO_RESULTS') return [];
    throw failure;
  }
}
