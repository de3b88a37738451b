import { act, fireEvent, screen, waitFor, within } from '@testing-library/react-native';
import { startGoogleServices } from '@/platform/googleServices';
import type { Position } from '@/platform/location';
import { appSettingsFor, startDevServer, type DevServer } from '../../../dev-server';
import { render } from '../testing/render';
import { GooglePlaces } from './GooglePlaces';
import type { LocationRecord } from './useAddressLookup';

// Jest's mock of a native method, called when a field loses the focus.
const { blur } = require('@react-native/jest-preset/jest/MockNativeMethods').default;

const mockDevice: { report?: (position: Position) => void } = {};
jest.mock('expo-location', () => ({
  Accuracy: {},
  getForegroundPermissionsAsync: async () => ({ granted: true }),
  watchPositionAsync: async (_options: unknown, report: typeof mockDevice.report) => {
    mockDevice.report = report;
    return { remove: () => (mockDevice.report = undefined) };
  },
}));

const nygatan = 'Stora Nygatan 31, 211 37 Malmö, Sverige';
const malmö = { city: 'Malmö', latitude: 55.6037, longitude: 13.0012 };

let server: DevServer;
const reports: LocationRecord[] = [];
const callbackLocation = (location: LocationRecord) => void reports.push(location);
const field = () => screen.getByLabelText('Enter or select an address');
const type = (text: string) => fireEvent.changeText(field(), text);
const settled = () => act(() => new Promise((resolve) => setTimeout(resolve, 100)));

beforeAll(async () => {
  server = await startDevServer();
  startGoogleServices({ key: 'key', devServerUrl: appSettingsFor(server.url).GOOGLE_API_PATH });
});
afterAll(() => server.stop());
beforeEach(() => {
  reports.length = 0;
  server.reset();
  mockDevice.report = undefined;
});

test('suggests addresses, also to screen readers, and finds the position of the chosen one', async () => {
  const placesFilter = { country: 'DK' };
  await render(<GooglePlaces />);
  // Add the callback in a second render: the field must call the latest one.
  await screen.rerender(
    <GooglePlaces placesFilter={placesFilter} callbackLocation={callbackLocation} />,
  );
  // Screen readers only read changes of a live region that was there before.
  const [liveRegion] = screen.container.queryAll(({ props }) => props['aria-live']);
  await type('gade');
  const address = 'Vestergade 20, 5000 Odense, Danmark';
  await fireEvent.press(await within(liveRegion).findByText(`${address} `));
  expect(field().props.value).toBe(address);
  expect(screen.queryByText(/Aarhus/)).toBeNull();
  await waitFor(() => expect(reports).toHaveLength(3));
  await type(`${address}, 2 tr`);
  const odense = { city: 'Odense', latitude: 55.3959, longitude: 10.3852 };
  expect(reports).toEqual([
    { address: 'gade', city: '', latitude: 0, longitude: 0 },
    { address },
    { address, ...odense },
    { address: `${address}, 2 tr`, ...odense },
  ]);
});

test("finds the position of a prefilled address without asking for the device's position", async () => {
  await render(
    <GooglePlaces address={nygatan} showCurrentLocation callbackLocation={callbackLocation} />,
  );
  await waitFor(() => expect(reports).toHaveLength(1));
  expect(reports[0]).toEqual({ address: nygatan, ...malmö });
  expect(mockDevice.report).toBeUndefined();
});

test("returns an address without coordinates if it can't be found", async () => {
  await render(<GooglePlaces address="Nowhere 1" callbackLocation={callbackLocation} />);
  await waitFor(() => expect(reports).toEqual([{ address: 'Nowhere 1', city: '' }]));
});

test('ignores address suggestions that arrive after the text has changed', async () => {
  const answer = server.hold('/maps/');
  await render(<GooglePlaces address={nygatan} callbackLocation={callbackLocation} />);
  await type('S');
  await waitFor(() => expect(server.requests('/maps/')).toHaveLength(2));
  await type('');
  answer();
  await settled();
  expect(field().props.value).toBe('');
  expect(screen.queryByText(/Sverige/)).toBeNull();
  expect(reports.map(({ address }) => address)).toEqual(['S', '']);
});

test("fills the address field with the address of the device's position", async () => {
  await render(<GooglePlaces showCurrentLocation callbackLocation={callbackLocation} />);
  await waitFor(() => expect(mockDevice.report).toBeDefined());
  mockDevice.report!({ coords: { latitude: 55.6, longitude: 13 } });
  await waitFor(() => expect(field().props.value).toBe(nygatan));
  expect(reports).toEqual([{ address: nygatan, city: 'Malmö', latitude: 55.6, longitude: 13 }]);
  expect(mockDevice.report).toBeUndefined();
});

test.each([
  ['the user types', () => type('H')],
  ['the field is unmounted', () => screen.unmount()],
])("stops requesting the device's position when %s", async (_, end) => {
  await render(<GooglePlaces showCurrentLocation callbackLocation={callbackLocation} />);
  await waitFor(() => expect(mockDevice.report).toBeDefined());
  await end();
  expect(mockDevice.report).toBeUndefined();
});

test("keeps typed text if the address of the device's position arrives afterwards", async () => {
  const answer = server.hold('geocode');
  await render(<GooglePlaces showCurrentLocation callbackLocation={callbackLocation} />);
  await waitFor(() => expect(mockDevice.report).toBeDefined());
  mockDevice.report!({ coords: { latitude: 57, longitude: 12 } });
  await waitFor(() => expect(server.requests('geocode')).toHaveLength(1));
  await type('Home');
  answer();
  await settled();
  expect(field().props.value).toBe('Home');
});

test('shows no message when the address service fails', async () => {
  server.fail('/maps/', 0);
  await render(<GooglePlaces address={nygatan} callbackLocation={callbackLocation} />);
  await settled();
  expect(reports).toEqual([]);
  await type('broken');
  await settled();
  expect(field().props.value).toBe('broken');
});

test('shows a warning and keeps the address when the user types in a locked field', async () => {
  const warn = jest.fn();
  await render(
    <GooglePlaces
      disabled
      address={nygatan}
      callbackLocation={callbackLocation}
      callbackwarning={warn}
    />,
  );
  await fireEvent(field(), 'focus');
  expect(blur).toHaveBeenCalledTimes(1);
  await type('Stora');
  await settled();
  expect(warn).toHaveBeenCalledTimes(2);
  expect(field().props.value).toBe(nygatan);
  expect(reports).toEqual([]);
});
