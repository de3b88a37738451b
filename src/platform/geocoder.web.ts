import { importLibrary, setOptions } from '@googlemaps/js-api-loader';
import * as service from './geocoderService';
import { googleServices } from './googleServices';

let isConfigured = false;

/** Converts a request for Google's web service to the format of the JavaScript API. */
const toQuery = (request: service.GeocoderRequest) => {
  if (!('latlng' in request)) return request;
  const [lat, lng] = request.latlng.split(',').map(Number);
  return { location: { lat, lng } };
};

/**
 * Our web key should only work on our website. Google's HTTP service rejects such keys; its
 * JavaScript API accepts them.
 */
export const requestGeocoder: typeof service.requestGeocoder = async (request) => {
  const { key, devServerUrl } = googleServices;
  if (devServerUrl) return service.requestGeocoder(request);
  if (!isConfigured) setOptions({ key });
  isConfigured = true;
  const { Geocoder } = await importLibrary('geocoding');
  try {
    const { results } = await new Geocoder().geocode(toQuery(request));
    // Converts Google's position objects to plain numbers.
    return JSON.parse(JSON.stringify(results));
  } catch (failure) {
    if ((failure as { code?: string }).code === 'ZERO_RESULTS') return [];
    throw failure;
  }
};
