import { render, screen } from '@testing-library/react-native';
import { startGoogleServices } from './googleServices';
import { Map } from './map';

test.each([
  ['a placeholder instead of the map without an API key', {}, false],
  [
    'a placeholder instead of the map during development',
    { key: 'development', devServerUrl: 'http://localhost:4600/' },
    false,
  ],
  ["Google's map with an API key", { key: 'AIza' }, true],
])('shows %s', async (_, services, hasMap) => {
  startGoogleServices(services);
  await render(<Map latitude={57.7} longitude={11.97} title="Storgatan 1" />);
  expect(screen.getByLabelText('Storgatan 1')).toBeTruthy();
  expect(!!screen.queryByTestId('map')).toBe(hasMap);
});
