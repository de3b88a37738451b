import type { Api } from '../api.ts';
import { HttpError } from '../errors.ts';
import { places } from '../seed/places.ts';

const countries: Record<string, string> = { SE: 'Sverige', DK: 'Danmark', NO: 'Norge' };

const addresses = places.map(([street, postCode, city, country, lat, lng], index) => ({
  place_id: `place-${index + 1}`,
  formatted_address: `${street}, ${postCode} ${city}, ${countries[country]}`,
  address_components: [
    createComponent(street.replace(/^.* /, ''), 'street_number'),
    createComponent(street.replace(/ \S+$/, ''), 'route'),
    // Google returns Swedish towns as `postal_town`.
    createComponent(city, country === 'SE' ? 'postal_town' : 'locality'),
    createComponent(postCode, 'postal_code'),
    { ...createComponent(countries[country], 'country'), short_name: country },
  ],
  geometry: { location: { lat, lng }, location_type: 'ROOFTOP' },
  types: ['street_address'],
}));

function createComponent(name: string, type: string) {
  return { long_name: name, short_name: name, types: [type] };
}

const countryOf = (components: ReturnType<typeof createComponent>[]) =>
  components.find(({ types }) => types.includes('country'))?.short_name.toLowerCase();

/** Matches addresses that contain all words of the search, ignoring case and accents. */
function matchesSearch(search: string) {
  const simplify = (text: string) => text.normalize('NFD').replace(/\p{M}/gu, '').toLowerCase();
  const words = simplify(search)
    .split(/[\s,]+/)
    .filter(Boolean);
  return (each: (typeof addresses)[number]) =>
    words.length > 0 && words.every((word) => simplify(each.formatted_address).includes(word));
}

const geocodeResponse = (found: typeof addresses) => ({
  status: found.length ? 'OK' : 'ZERO_RESULTS',
  results: found,
});

/** Address search with the response formats of Google's Places and Geocoding APIs. */
export function addMapRoutes(api: Api) {
  api.on(
    'POST',
    // "::" is Fastify's escape for a colon.
    '/maps/api/v1/places::autocomplete',
    {
      access: 'public',
      body: ['input', 'includedPrimaryTypes', 'includedRegionCodes', 'languageCode'],
      required: ['input'],
    },
    ({ request, body: { input, includedRegionCodes: regions } }) => {
      if (!request.headers['x-goog-api-key']) {
        const error = { code: 403, message: 'The request is missing a valid API key.' };
        throw new HttpError(403, error.message, { error });
      }
      const found = addresses
        .filter(matchesSearch(input))
        .filter(
          ({ address_components }) => !regions || regions.includes(countryOf(address_components)),
        )
        .slice(0, 5);
      const suggestions = found.map(({ place_id: placeId, formatted_address: text }) => ({
        placePrediction: { placeId, text: { text } },
      }));
      // If no address matches, Google omits the list of suggestions.
      return found.length ? { suggestions } : {};
    },
  );

  api.on(
    'GET',
    '/maps/api/geocode/json',
    { access: 'public', query: ['key', 'language', 'address', 'latlng'] },
    ({ query }) => {
      const { key, address, latlng } = query.plain;
      if (!key) return { status: 'REQUEST_DENIED', error_message: 'You must use an API key.' };
      if (!latlng) return geocodeResponse(addresses.filter(matchesSearch(address ?? '')));
      const [lat, lng] = latlng.split(',').map(Number);
      const distanceTo = ({ geometry: { location } }: (typeof addresses)[number]) =>
        Math.hypot(location.lat - lat, (location.lng - lng) / 2);
      // Always return the nearest known address, wherever the developer is.
      return geocodeResponse(
        addresses.toSorted((a, b) => distanceTo(a) - distanceTo(b)).slice(0, 1),
      );
    },
  );
}
