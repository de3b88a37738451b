import { screen } from '@testing-library/react-native';
import { Config } from '@/core/config';
import { render } from '../testing/render';
import { Logo } from './Logo';

const { ENV } = Config;
afterEach(() => {
  Config.ENV = ENV;
});

const countLogos = async (brand: string, color?: 'primary') => {
  Config.ENV = brand;
  await render(<Logo color={color} />);
  return screen.queryAllByLabelText(Config.APP_NAME!).length;
};

test.each([
  ['QMAPP', undefined],
  ['ZEBAPP', undefined],
  ['PELMARAPP', 'primary'],
] as const)('shows the logo of %s (colour: %s)', async (brand, color) =>
  expect(await countLogos(brand, color)).toBe(1),
);

test('shows no logo on the gradient of PELMARAPP', async () =>
  expect(await countLogos('PELMARAPP')).toBe(0));
