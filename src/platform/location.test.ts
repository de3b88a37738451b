import { askLocationPermission, currentPosition, watchPosition } from './location';
import { mockDevice } from './testing/mockDevice';

const options = { highAccuracy: true, timeout: 50, maximumAge: 0 };

test('returns the current position', async () =>
  expect((await currentPosition(options)).coords).toEqual(mockDevice.location.position));

test('reports an error if the position is not found in time', async () => {
  mockDevice.location.position = null;
  await expect(currentPosition(options)).rejects.toThrow('in time');
  const error = await new Promise<Error>((resolve) => watchPosition(options, jest.fn(), resolve));
  expect(error.message).toContain('in time');
});

test('reports whether the user has granted the requested kind of location permission', async () => {
  mockDevice.location.permission = 'whenInUse';
  expect(await askLocationPermission('always')).toBe('denied');
  expect(await askLocationPermission('whenInUse')).toBe('authorized');
});
