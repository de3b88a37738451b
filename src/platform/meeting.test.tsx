import { fireEvent, render } from '@testing-library/react-native';
import { runInNewContext } from 'node:vm';
import { Linking } from 'react-native';

import { Meeting } from './meeting';
import { WebView } from './webview';

const user = { displayName: 'Eve </script><script>steal()', email: 'eve@example.com' };

test('reports the end of a meeting, and escapes names in its page', async () => {
  const onEnded = jest.fn();
  const screen = await render(
    <Meeting url="https://meet.example/room-1" {...user} onEnded={onEnded} onFailed={jest.fn()} />,
  );
  const view = screen.getByTestId('webview');
  expect(view.props.source.baseUrl).toBe('https://meet.example');
  expect(view.props.source.html).not.toContain('<script>steal');
  expect(view.props.mediaCapturePermissionGrantType).toBe('grant');
  const open = jest.spyOn(Linking, 'openURL').mockResolvedValue();
  const targetUrl = 'https://elsewhere.example/from-the-chat';
  await fireEvent(view, 'openWindow', { nativeEvent: { targetUrl } });
  expect(open).toHaveBeenCalledWith(targetUrl);
  await fireEvent(view, 'message', { nativeEvent: { data: 'joined' } });
  expect(onEnded).not.toHaveBeenCalled();
  await fireEvent(view, 'message', { nativeEvent: { data: 'ended' } });
  expect(onEnded).toHaveBeenCalledTimes(1);
});

test.each(['', 'room-1', 'javascript:alert(1)', 'https://meet.example/100%'])(
  'fails for the invalid room "%s"',
  async (url) => {
    const onFailed = jest.fn();
    await render(<Meeting url={url} {...user} onEnded={jest.fn()} onFailed={onFailed} />);
    expect(onFailed).toHaveBeenCalledTimes(1);
  },
);

test('blocks the camera and the microphone in web views that show no meeting', async () => {
  const screen = await render(<WebView source={{ uri: 'https://chat.example' }} title="Chat" />);
  const { props } = screen.getByTestId('webview');
  expect(props.mediaCapturePermissionGrantType).toBe('deny');
  class MediaDevices {
    getUserMedia() {}
  }
  runInNewContext(props.injectedJavaScriptBeforeContentLoaded, { window: { MediaDevices } });
  expect('getUserMedia' in new MediaDevices()).toBe(false);
});
