import { appSettingsFor, startDevServer, type DevServer } from '../../dev-server';
import { addressOf, positionOf, searchPlaces } from './geocoding';
import { startGoogleServices } from './googleServices';

let server: DevServer;
const start = (key: string) =>
  startGoogleServices({ key, devServerUrl: appSettingsFor(server.url).GOOGLE_API_PATH });

beforeAll(async () => {
  server = await startDevServer();
});
beforeEach(() => start('key'));
afterAll(() => server.stop());

const address = 'Sveavägen 44, 111 34 Stockholm, Sverige';

test('finds the position of an address, and the address of a position', async () => {
  const place = { address, city: 'Stockholm', latitude: 59.3375, longitude: 18.0621 };
  expect(await positionOf('Sveavägen 44')).toEqual(place);
  expect(await addressOf(place)).toEqual(place);
});

test('suggests only addresses in the given country', async () => {
  const sweden = { type: 'address', country: 'SE' } as const;
  expect(await searchPlaces('Svea', sweden)).toEqual([
    { placeID: expect.any(String), fullText: address },
  ]);
  expect(await searchPlaces('Vesterbro', sweden)).toEqual([]);
});

test('returns no position for an unknown address', async () => {
  expect(await positionOf('nowhere')).toBeUndefined();
});

test('throws an error when an address is looked up without an API key', async () => {
  start('');
  await expect(positionOf('Sveavägen 44')).rejects.toThrow('You must use an API key.');
  await expect(searchPlaces('Svea')).rejects.toThrow('missing a valid API key');
});
