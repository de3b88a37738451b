/*
 * Answers address searches and geocoding from a small table of places, in the shape of Google's
 * web services. The table is turned into full results once, when the module loads, and both routes
 * filter or sort that shared list. A local helper registers them for anybody and asks for a key
 * before the reply runs.
 */
import type { Desk } from '../desk.ts';
import { places } from '../seed/places.ts';

const countries: Record<string, string> = { SE: 'Sverige', DK: 'Danmark', NO: 'Norge' };

/**
 * The last word of the street is taken as its number: "Some Long Road 12" gives "12" and "Some
 * Long Road". Calling part here works because function declarations are hoisted, while countries
 * has to stand above.
 */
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

/** Every word of the search stands somewhere in the address, whatever its case and accents. */
function finds(search: string) {
  // NFD splits a letter from its accent and the replacement drops the accent, so "Malmö" and
  // "malmo" both become "malmo".
  const plain = (text: string) => text.normalize('NFD').replace(/\p{M}/gu, '').toLowerCase();
  const words = plain(search)
    .split(/[\s,]+/)
    .filter(Boolean);
  // Words match as substrings, so a half-typed word already finds something. The length test
  // matters because every is true for an empty list: without it an empty search would return the
  // whole table.
  return (result: (typeof results)[number]) =>
    words.length > 0 && words.every((word) => plain(result.formatted_address).includes(word));
}

const answer = (found: typeof results) => ({
  status: found.length ? 'OK' : 'ZERO_RESULTS',
  results: found,
});

/** Address search in the form of Google's web services, over a small table. */
export function maps(desk: Desk) {
  const on = (
    path: string,
    query: string[],
    reply: (asked: Record<string, string>) => { status: string },
  ) =>
    desk.on(
      'GET',
      `/maps/api/${path}/json`,
      { who: 'anybody', query: ['key', 'language', ...query] },
      (call) =>
        call.query.plain.key
          ? reply(call.query.plain)
          : { status: 'REQUEST_DENIED', error_message: 'You must use an API key.' },
    );

  on(
    'place/autocomplete',
    ['input', 'types', 'components', 'sessiontoken'],
    ({ input = '', components = '' }) => {
      // "country:se" gives "SE", to be compared with the short names in the address. Without such
      // a component all countries count.
      const country = /country:(\w\w)/i.exec(components)?.[1].toUpperCase();
      const found = results
        .filter(finds(input))
        .filter(
          (each) => !country || each.address_components.some((one) => one.short_name === country),
        )
        .slice(0, 5);
      return {
        status: found.length ? 'OK' : 'ZERO_RESULTS',
        predictions: found.map(({ place_id, formatted_address }) => ({
          place_id,
          description: formatted_address,
        })),
      };
    },
  );

  on('geocode', ['address', 'latlng', 'components'], ({ address, latlng }) => {
    if (!latlng) return answer(results.filter(finds(address ?? '')));
    const [lat, lng] = latlng.split(',').map(Number);
    // This far north a degree of longitude is roughly half as long as one of latitude, hence the
    // division: 2 degrees east weigh as much as 1 degree north.
    const away = ({ geometry: { location } }: (typeof results)[number]) =>
      Math.hypot(location.lat - lat, (location.lng - lng) / 2);
    // Whoever develops this may sit anywhere, so the nearest known address always answers.
    return answer(results.toSorted((a, b) => away(a) - away(b)).slice(0, 1));
  });
}
