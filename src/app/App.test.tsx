import { render, screen } from '@testing-library/react-native';
import { get } from '@/i18n';
import { App } from './App';

// Scenes load by timers, which would outlive the test.
beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

jest.mock('./fonts', () => ({ loadFonts: () => Promise.reject(new Error('No fonts')) }));

test('a phone that can not load the fonts still shows where to sign in', async () => {
  await render(<App />);
  expect(await screen.findByLabelText(get('PASSWORD'))).toBeTruthy();
});
