import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';

import { addressOf, positionOf, searchPlaces, startGeocoding } from './geocoding';

const sveavägen = {
  formatted_address: 'Sveavägen 1, 111 57 Stockholm',
  address_components: [
    { long_name: 'Norrmalm', types: ['sublocality'] },
    { long_name: 'Stockholm', types: ['postal_town'] },
  ],
  geometry: { location: { lat: 59.33, lng: 18.06 } },
};

/** Answers as the web services do, by the address asked for. */
const answers: Record<string, unknown> = {
  'Sveavägen 1': { status: 'OK', results: [sveavägen] },
  '59.33,18.06': { status: 'OK', results: [sveavägen] },
  nowhere: { status: 'ZERO_RESULTS', results: [] },
  refused: { status: 'REQUEST_DENIED', error_message: 'The key is not valid' },
  Svea: { status: 'OK', predictions: [{ place_id: 'p1', description: 'Sveavägen, Stockholm' }] },
};
const asked: URL[] = [];
let server: Server;

beforeAll(async () => {
  server = createServer((request, response) => {
    const url = new URL(request.url ?? '', 'http://localhost');
    asked.push(url);
    const { address, latlng, input } = Object.fromEntries(url.searchParams);
    response.end(JSON.stringify(answers[address ?? latlng ?? input ?? '']));
  });
  await new Promise<void>((resolve) => server.listen(0, resolve));
  const { port } = server.address() as AddressInfo;
  startGeocoding({ key: 'k', baseUrl: `http://localhost:${port}/maps/api/` });
});

afterAll(() => server.close());

test('an address and its position lead to each other, the postal town standing in for a city', async () => {
  const place = {
    address: 'Sveavägen 1, 111 57 Stockholm',
    city: 'Stockholm',
    latitude: 59.33,
    longitude: 18.06,
  };
  expect(await positionOf('Sveavägen 1')).toEqual(place);
  expect(await addressOf(place)).toEqual(place);
});

test('typing finds places of one country', async () => {
  expect(await searchPlaces('Svea', { type: 'address', country: 'SE' })).toEqual([
    { placeID: 'p1', fullText: 'Sveavägen, Stockholm' },
  ]);
  expect(asked.at(-1)?.pathname).toBe('/maps/api/place/autocomplete/json');
  expect(Object.fromEntries(asked.at(-1)!.searchParams)).toEqual({
    input: 'Svea',
    types: 'address',
    components: 'country:se',
    key: 'k',
  });
});

test('nothing found is no failure, a refusal is', async () => {
  expect(await positionOf('nowhere')).toBeUndefined();
  await expect(positionOf('refused')).rejects.toThrow('The key is not valid');
});
