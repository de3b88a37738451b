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
  ['full logo', 'QMAPP', undefined],
  ['full logo', 'ZEBAPP', undefined],
  ['sign', 'PELMARAPP', 'primary'],
] as const)('shows the %s of the brand %s', async (_what, brand, color) =>
  expect(await countLogos(brand, color)).toBe(1),
);

test('shows no logo of PELMARAPP on the dark gradient', async () =>
  expect(await countLogos('PELMARAPP')).toBe(0));
