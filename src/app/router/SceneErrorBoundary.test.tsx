import { fireEvent, screen } from '@testing-library/react-native';
import { Text } from 'react-native';
import { render } from '@/components/testing/render';
import { CrashReporter } from '@/core/crashReporter';
import { get } from '@/i18n';
import { SceneErrorBoundary } from './SceneErrorBoundary';

// Stop the timer of the screen's frame, which would request urgent news after a second.
beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('reports a screen that throws, and lets the user retry', async () => {
  jest.spyOn(console, 'error').mockImplementation(() => {});
  const report = jest.spyOn(CrashReporter, 'recordError');
  const booking: { title?: string } = {};
  const Screen = () => <Text>{booking.title!.toUpperCase()}</Text>;
  await render(
    <SceneErrorBoundary>
      <Screen />
    </SceneErrorBoundary>,
  );
  expect(screen.getByText(get('SOMETHING_WENT_WRONG'))).toBeTruthy();
  expect(report).toHaveBeenCalledWith(expect.any(TypeError));

  booking.title = 'Court';
  await fireEvent.press(screen.getByText(get('OK')));
  expect(screen.getByText('COURT')).toBeTruthy();
});
