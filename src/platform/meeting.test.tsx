import { fireEvent, render } from '@testing-library/react-native';
import { runInNewContext } from 'node:vm';
import { Linking } from 'react-native';

import { Meeting } from './meeting';
import { WebView } from './webview';

const user = { displayName: 'Eve </script><script>steal()', email: 'eve@example.com' };

const openMeeting = async (onEnded = jest.fn()) => {
  const screen = await render(
    <Meeting url="https://meet.example/room-1" {...user} onEnded={onEnded} onFailed={jest.fn()} />,
  );
  return screen.getByTestId('webview');
};

test("escapes the user's name in the page of a video meeting", async () => {
  const { props } = await openMeeting();
  expect(props.source.baseUrl).toBe('https://meet.example');
  expect(props.source.html).not.toContain('<script>steal');
  expect(props.mediaCapturePermissionGrantType).toBe('grant');
});

test('opens links from the chat of a video meeting outside of the app', async () => {
  const view = await openMeeting();
  const open = jest.spyOn(Linking, 'openURL').mockResolvedValue();
  const targetUrl = 'https://elsewhere.example/from-the-chat';
  await fireEvent(view, 'openWindow', { nativeEvent: { targetUrl } });
  expect(open).toHaveBeenCalledWith(targetUrl);
});

test('reports the end of a video meeting', async () => {
  const onEnded = jest.fn();
  const view = await openMeeting(onEnded);
  await fireEvent(view, 'message', { nativeEvent: { data: 'joined' } });
  expect(onEnded).not.toHaveBeenCalled();
  await fireEvent(view, 'message', { nativeEvent: { data: 'ended' } });
  expect(onEnded).toHaveBeenCalledTimes(1);
});

test.each(['', 'room-1', 'javascript:alert(1)', 'https://meet.example/100%'])(
  'reports a failure for the invalid meeting room "%s"',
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
