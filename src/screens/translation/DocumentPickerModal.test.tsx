import { act, fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import { mockDevice } from '@/platform/testing/mockDevice';
import { setUpSession, until } from '@/store/testing/session';
import { DocumentPickerModal } from './DocumentPickerModal';

const session = setUpSession();

test('picks a document only once on a double tap', async () => {
  const callback = jest.fn();
  mockDevice.picks.document = { uri: 'file:///a.pdf', name: 'a.pdf', type: 'application/pdf' };
  app.scenes.push({ key: 'submitTextTranslation' }, { key: 'documentPickerModal' });
  await render(<DocumentPickerModal callback={callback} />, session.store);
  const source = screen.getByRole('button', { name: get('DOCUMENT') });
  await fireEvent.press(source);
  await fireEvent.press(source);
  await act(() => until(() => callback.mock.calls.length));
  expect([callback.mock.calls.length, app.scenes.length]).toEqual([1, 1]);
});
