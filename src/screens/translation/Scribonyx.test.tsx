import { fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { EventBus } from '@/core/eventBus';
import { ApiEndpoints } from '@/core/http/endpoints';
import { FileTransferService } from '@/core/http/fileTransfer';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import * as alerts from '@/platform/alert';
import { setUpSession } from '@/store/testing/session';
import { Scribonyx } from './Scribonyx';

const session = setUpSession();
const pageUrl = () => `${ApiEndpoints.SCRIBONYX_URL}/go-to-booking?booking_id=1`;

const webView = () => screen.getByTestId('webview');
const post = (message: object | string, from = pageUrl()) => {
  const data = typeof message === 'string' ? message : JSON.stringify(message);
  return fireEvent(webView(), 'message', { nativeEvent: { data, url: from } });
};

const reload = jest.fn();
beforeEach(async () => {
  reload.mockClear();
  EventBus.on('refreshBookingList', reload);
  app.scenes.push({ key: 'subTranslatorMyBooking' }, { key: 'scribonyx' });
  await render(<Scribonyx url={`${pageUrl()} `} title="Scribonyx" />, session.store);
});
afterEach(() => EventBus.removeListener('refreshBookingList', reload));

test('downloads files, shows alerts and goes back when a Scribonyx page requests it', async () => {
  const download = jest.spyOn(FileTransferService, 'downloadBlob').mockResolvedValue();
  const alert = jest.spyOn(alerts, 'showAlert').mockReturnValue();
  const response = { data: { data: { temporary_url: 'https://files.example/1' } } };
  await post({ type: 'download', url: 'https://files.example/2', response, fileName: 'a.pdf' });
  expect(download.mock.calls).toEqual([['https://files.example/1', 'a.pdf']]);
  await post({ type: 'alert', message: 'Saved' });
  expect(alert).toHaveBeenCalledWith(get('APP_NAME'), 'Saved');
  await post('goBack');
  expect([app.scenes.length, reload.mock.calls.length]).toEqual([1, 1]);
});

test('ignores unknown messages from the embedded page, and messages from other sites', async () => {
  await post('goBack', 'https://elsewhere.example/');
  await post({ type: 'goBack' });
  await post('null');
  expect([app.scenes.length, reload.mock.calls.length]).toEqual([2, 0]);
});

test('loads Scribonyx pages only through HTTPS', () => {
  expect(webView().props.source).toEqual({ uri: pageUrl() });
  const canLoad = (address: string) =>
    webView().props.onShouldStartLoadWithRequest({ url: address, isTopFrame: true });
  expect(['https://a.example', 'http://a.example', 'file:///etc/hosts'].map(canLoad)).toEqual([
    true,
    false,
    false,
  ]);
});

test("shows the app's Back button when the page of Scribonyx can't be loaded", async () => {
  await fireEvent(webView(), 'error', { nativeEvent: { description: 'offline' } });
  screen.getByRole('button', { name: get('BACK') });
});
