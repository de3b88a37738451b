import { render, screen } from '@testing-library/react-native';
import { startGoogleServices } from './googleServices';
import { Map } from './map';

test.each([
  [{}, false],
  [{ key: 'development', devServerUrl: 'http://localhost:4600/' }, false],
  [{ key: 'AIza' }, true],
])("shows Google's map with %j: %s", async (services, hasMap) => {
  startGoogleServices(services);
  await render(<Map latitude={57.7} longitude={11.97} title="Storgatan 1" />);
  expect(screen.getByLabelText('Storgatan 1')).toBeTruthy();
  expect(!!screen.queryByTestId('map')).toBe(hasMap);
});
