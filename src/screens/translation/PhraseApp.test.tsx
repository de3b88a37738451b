import { act, fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { get } from '@/i18n';
import { setUpSession } from '@/store/testing/session';
import { PhraseApp } from './PhraseApp';

const session = setUpSession();

test("offers a retry if the Phrase App can't be loaded", async () => {
  await render(<PhraseApp />, session.store);
  const view = () => screen.queryByTestId('webview');
  expect(screen.queryByRole('button', { name: get('BACK') })).toBeNull();
  const { onError, onLoadEnd } = view()!.props;
  await act(() => {
    // After a failure, native web views send `onError` and then `onLoadEnd`.
    onError({ nativeEvent: { description: 'offline' } });
    onLoadEnd({ nativeEvent: {} });
  });
  expect(view()).toBeNull();
  await fireEvent.press(screen.getByRole('button', { name: get('REFRESH') }));
  expect(view()!.props.source).toEqual({ uri: `${session.server.url}phrases` });
});
