import { render, screen } from '@testing-library/react-native';
import { startGoogleServices } from './googleServices';
import { Map } from './map';

test.each([
  [{}, false],
  [{ key: 'development', standIn: 'http://localhost:4600/' }, false],
  [{ key: 'AIza' }, true],
])('with %j, whether Google draws the map is %s', async (services, isGoogles) => {
  startGoogleServices(services);
  await render(<Map latitude={57.7} longitude={11.97} title="Storgatan 1" />);
  expect(screen.getByLabelText('Storgatan 1')).toBeTruthy();
  expect(!!screen.queryByTestId('map')).toBe(isGoogles);
});
