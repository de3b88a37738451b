import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { Position } from '@/platform/location';
import { startGeocoding } from '@/platform/geocoding';
import { GooglePlaces, type LocationRecord } from '.';
import { render } from '../testing/render';

// The keyboard that a test's fields are given to.
const { blur } = require('@react-native/jest-preset/jest/MockNativeMethods').default;

/** A phone that is where the test says. */
const mockDevice: { report?: (position: Position) => void } = {};
jest.mock('expo-location', () => ({
  Accuracy: {},
  requestForegroundPermissionsAsync: async () => ({ granted: true }),
  watchPositionAsync: async (_options: unknown, report: typeof mockDevice.report) => {
    mockDevice.report = report;
    return { remove: () => (mockDevice.report = undefined) };
  },
}));

const result = (address: string, city: string, lat: number) => ({
  formatted_address: address,
  address_components: [{ long_name: city, types: ['postal_town'] }],
  geometry: { location: { lat, lng: 12 } },
});
const known: Record<string, ReturnType<typeof result>> = {
  'Storgatan 1, Lund': result('Storgatan 1, Lund', 'Lund', 55),
  'Storgatan 1, Umeå': result('Storgatan 1, Umeå', 'Umeå', 63),
  '57,12': result('Linnégatan 42, Göteborg', 'Göteborg', 57),
};

/** Questions that are not answered until the test lets them go. */
const held = new Map<string, () => void>();
const holding = new Set<string>();
/** Where addresses were last searched for. */
let searched: string | null;

const server = createServer(async (request, response) => {
  const { pathname, searchParams } = new URL(request.url!, 'http://localhost');
  const question = ['input', 'address', 'latlng'].map((each) => searchParams.get(each)).join('');
  if (holding.has(question)) await new Promise<void>((answer) => held.set(question, answer));
  if (question === 'broken') response.destroy();
  searched = searchParams.get('components') ?? searched;
  const found = Object.values(known).filter((each) => each.formatted_address.startsWith(question));
  response.end(
    JSON.stringify(
      pathname.includes('autocomplete')
        ? {
            status: 'OK',
            predictions: found.map(({ formatted_address: description }) => ({
              description,
              place_id: description,
            })),
          }
        : { status: 'OK', results: known[question] ? [known[question]] : [] },
    ),
  );
});

const reports: LocationRecord[] = [];
const callbackLocation = (location: LocationRecord) => void reports.push(location);
const field = () => screen.getByLabelText('Enter or select an address');
const type = (text: string) => fireEvent.changeText(field(), text);
const settled = () => act(() => new Promise((resolve) => setTimeout(resolve, 100)));

beforeAll(async () => {
  await new Promise<void>((resolve) => server.listen(0, resolve));
  const { port } = server.address() as AddressInfo;
  startGeocoding({ key: 'key', baseUrl: `http://localhost:${port}/` });
});
afterAll(() => {
  server.close();
  server.closeAllConnections();
});
beforeEach(() => {
  reports.length = 0;
  held.clear();
  holding.clear();
  mockDevice.report = undefined;
});

test('suggests addresses and finds the place of the chosen one', async () => {
  const placesFilter = { country: 'DK' };
  await render(<GooglePlaces />);
  // Owners that are drawn anew have another callback, which knows what else was filled in since.
  await screen.rerender(
    <GooglePlaces placesFilter={placesFilter} callbackLocation={callbackLocation} />,
  );
  await type('Storg');
  await fireEvent.press(await screen.findByText('Storgatan 1, Umeå '));
  expect(searched).toBe('country:dk');
  await waitFor(() => expect(field().props.value).toBe('Storgatan 1, Umeå'));
  expect(screen.queryByText(/Lund/)).toBeNull();
  await type('Storgatan 1, Umeå, 2 tr');
  const umea = { city: 'Umeå', latitude: 63, longitude: 12 };
  expect(reports).toEqual([
    { address: 'Storg', city: '', latitude: 0, longitude: 0 },
    { address: 'Storgatan 1, Umeå', ...umea },
    { address: 'Storgatan 1, Umeå, 2 tr', ...umea },
  ]);
});

test('looks up the address that it starts with, and never asks the device then', async () => {
  await render(
    <GooglePlaces
      address="Storgatan 1, Lund"
      showCurrentLocation
      callbackLocation={callbackLocation}
    />,
  );
  await waitFor(() => expect(reports).toHaveLength(1));
  expect(reports[0]).toMatchObject({ address: 'Storgatan 1, Lund', city: 'Lund', latitude: 55 });
  expect(mockDevice.report).toBeUndefined();
});

test('reports an address that nobody can find without coordinates', async () => {
  await render(<GooglePlaces address="Nowhere 1" callbackLocation={callbackLocation} />);
  await waitFor(() => expect(reports).toEqual([{ address: 'Nowhere 1', city: '' }]));
});

test('lets no late answer undo what was typed since', async () => {
  holding.add('Storgatan 1, Lund').add('S');
  await render(<GooglePlaces address="Storgatan 1, Lund" callbackLocation={callbackLocation} />);
  await type('S');
  await waitFor(() => expect(held.size).toBe(2));
  await type('');
  held.forEach((answer) => answer());
  await settled();
  expect(field().props.value).toBe('');
  expect(screen.queryByText(/Storgatan/)).toBeNull();
  expect(reports.map(({ address }) => address)).toEqual(['S', '']);
});

test('starts with the address of where the device is', async () => {
  await render(<GooglePlaces showCurrentLocation callbackLocation={callbackLocation} />);
  await waitFor(() => expect(mockDevice.report).toBeDefined());
  mockDevice.report!({ coords: { latitude: 57, longitude: 12 } });
  const address = 'Linnégatan 42, Göteborg';
  await waitFor(() => expect(field().props.value).toBe(address));
  expect(reports).toEqual([{ address, city: 'Göteborg', latitude: 57, longitude: 12 }]);
  expect(mockDevice.report).toBeUndefined();
});

test.each([
  ['somebody types', () => type('H')],
  ['the field is gone', () => screen.unmount()],
])('leaves the device alone once %s', async (_, end) => {
  await render(<GooglePlaces showCurrentLocation callbackLocation={callbackLocation} />);
  await waitFor(() => expect(mockDevice.report).toBeDefined());
  await end();
  expect(mockDevice.report).toBeUndefined();
});

test('lets no late address of the device replace what was typed since', async () => {
  holding.add('57,12');
  await render(<GooglePlaces showCurrentLocation callbackLocation={callbackLocation} />);
  await waitFor(() => expect(mockDevice.report).toBeDefined());
  mockDevice.report!({ coords: { latitude: 57, longitude: 12 } });
  await waitFor(() => expect(held.size).toBe(1));
  await type('Home');
  held.forEach((answer) => answer());
  await settled();
  expect(field().props.value).toBe('Home');
});

test('keeps a failure of the services to itself', async () => {
  await render(<GooglePlaces address="broken" callbackLocation={callbackLocation} />);
  await settled();
  expect(reports).toEqual([]);
  await type('broken');
  await settled();
  expect(field().props.value).toBe('broken');
});

test('a locked field warns and stays as it is', async () => {
  const warn = jest.fn();
  await render(
    <GooglePlaces
      disabled
      address="Storgatan 1, Lund"
      callbackLocation={callbackLocation}
      callbackwarning={warn}
    />,
  );
  await fireEvent(field(), 'focus');
  expect(blur).toHaveBeenCalledTimes(1);
  await type('Storg');
  await settled();
  expect(warn).toHaveBeenCalledTimes(2);
  expect(field().props.value).toBe('Storgatan 1, Lund');
  expect(reports).toEqual([]);
});
