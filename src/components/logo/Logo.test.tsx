import { screen } from '@testing-library/react-native';
import { Config } from '@/core/config';
import { render } from '../testing/render';
import { Logo } from './Logo';

const { ENV } = Config;
afterEach(() => {
  Config.ENV = ENV;
});

test.each([
  ['QMAPP', undefined, 1],
  ['ZEBAPP', undefined, 1],
  ['PELMARAPP', undefined, 0],
  ['PELMARAPP', 'primary', 1],
] as const)('the logo of %s in the colour %s', async (edition, color, pictures) => {
  Config.ENV = edition;
  await render(<Logo color={color} />);
  expect(screen.queryAllByLabelText(Config.APP_NAME!)).toHaveLength(pictures);
});
