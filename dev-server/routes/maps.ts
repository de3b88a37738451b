import { HttpError } from '../requestSchema.ts';
import type { Api } from '../api.ts';
import { places } from '../seed/places.ts';

const countries: Record<string, string> = { SE: 'Sverige', DK: 'Danmark', NO: 'Norge' };

const results = places.map(([street, postCode, city, country, lat, lng], index) => ({
  place_id: `place-${index + 1}`,
  formatted_address: `${street}, ${postCode} ${city}, ${countries[country]}`,
  address_components: [
    part(street.replace(/^.* /, ''), 'street_number'),
    part(street.replace(/ \S+$/, ''), 'route'),
    // Sweden's cities come as postal towns.
    part(city, country === 'SE' ? 'postal_town' : 'locality'),
    part(postCode, 'postal_code'),
    { ...part(countries[country], 'country'), short_name: country },
  ],
  geometry: { location: { lat, lng }, location_type: 'ROOFTOP' },
  types: ['street_address'],
}));

function part(name: string, type: string) {
  return { long_name: name, short_name: name, types: [type] };
}

const countryOf = (parts: ReturnType<typeof part>[]) =>
  parts.find(({ types }) => types.includes('country'))?.short_name.toLowerCase();

/** Every word of the search stands somewhere in the address, whatever its case and accents. */
function finds(search: string) {
  const plain = (text: string) => text.normalize('NFD').replace(/\p{M}/gu, '').toLowerCase();
  const words = plain(search)
    .split(/[\s,]+/)
    .filter(Boolean);
  return (result: (typeof results)[number]) =>
    words.length > 0 && words.every((word) => plain(result.formatted_address).includes(word));
}

const answer = (found: typeof results) => ({
  status: found.length ? 'OK' : 'ZERO_RESULTS',
  results: found,
});

/** Address search in the form of Google's Places and Geocoding services, over a small table. */
export function maps(api: Api) {
  api.on(
    'POST',
    // Two colons stand for one.
    '/maps/api/v1/places::autocomplete',
    {
      who: 'anybody',
      body: ['input', 'includedPrimaryTypes', 'includedRegionCodes', 'languageCode'],
      required: ['input'],
    },
    ({ request, body: { input, includedRegionCodes: regions } }) => {
      if (!request.headers['x-goog-api-key']) {
        const error = { code: 403, message: 'The request is missing a valid API key.' };
        throw new HttpError(403, error.message, { error });
      }
      const found = results
        .filter(finds(input))
        .filter(
          ({ address_components }) => !regions || regions.includes(countryOf(address_components)),
        )
        .slice(0, 5);
      const suggestions = found.map(({ place_id: placeId, formatted_address: text }) => ({
        placePrediction: { placeId, text: { text } },
      }));
      // Where nothing is found, the list isn't there.
      return found.length ? { suggestions } : {};
    },
  );

  api.on(
    'GET',
    '/maps/api/geocode/json',
    { who: 'anybody', query: ['key', 'language', 'address', 'latlng'] },
    ({
      query: {
        plain: { key, address, latlng },
      },
    }) => {
      if (!key) return { status: 'REQUEST_DENIED', error_message: 'You must use an API key.' };
      if (!latlng) return answer(results.filter(finds(address ?? '')));
      const [lat, lng] = latlng.split(',').map(Number);
      const away = ({ geometry: { location } }: (typeof results)[number]) =>
        Math.hypot(location.lat - lat, (location.lng - lng) / 2);
      // Whoever develops this may sit anywhere, so the nearest known address always answers.
      return answer(results.toSorted((a, b) => away(a) - away(b)).slice(0, 1));
    },
  );
}
