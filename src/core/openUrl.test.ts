/*
 * Opens one URL that works and one that no app can open, and expects a single message.
 */
import { Linking } from 'react-native';
import { get } from '@/i18n';
import './testing/app';
import { openUrl } from './openUrl';
import { plugInToast } from './toast';

test('shows a message if no app can open the URL', async () => {
  const toasts: string[] = [];
  plugInToast((text) => toasts.push(text));
  const open = jest.spyOn(Linking, 'openURL').mockResolvedValueOnce(undefined as never);
  openUrl('https://example.com/');
  open.mockRejectedValueOnce(new Error('No app for it'));
  openUrl('teams:meeting');
  // `openUrl` returns no promise to wait for. The timer fires after the pending promise callbacks
  // have run.
  await new Promise((done) => setTimeout(done, 0));
  expect(toasts).toEqual([get('SOMETHING_WENT_WRONG')]);
});
