import { render, screen } from '@testing-library/react-native';
import { get } from '@/i18n';
import { App } from './App';

// Use fake timers. Otherwise, timers of the screens would still run after the test.
beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

jest.mock('./fonts', () => ({ loadFonts: () => Promise.reject(new Error('No fonts')) }));

test("shows the login form if the fonts can't be loaded", async () => {
  await render(<App />);
  expect(await screen.findByLabelText(get('PASSWORD'))).toBeTruthy();
});
