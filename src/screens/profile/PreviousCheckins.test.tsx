/*
 * Opens a check-in on the map and then deletes it, against a fake server with two check-ins.
 * Navigation is checked through `app.scenes`, and the confirmation through a spy on `showAlert`,
 * whose buttons the test presses itself.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { waitUntil } from '@/components/testing/waitUntil';
import { render } from '@/components/testing/render';
import { app } from '@/core/testing/app';
import * as alerts from '@/platform/alert';
import { setUpSession } from '@/store/testing/session';
import { PreviousCheckins } from './PreviousCheckins';

const session = setUpSession();
const alert = jest.spyOn(alerts, 'showAlert');
const press = (name: string | RegExp) => fireEvent.press(screen.getByRole('button', { name }));

beforeEach(async () => {
  alert.mockReset();
  await act(() => session.store.dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload: 'en' }));
});

test('lets the interpreter see previous check-ins on a map and delete them', async () => {
  // The second check-in has no coordinates, so the list must also cope with null.
  session.server.data.checkins = [
    { id: 7, translator_id: 31, coordinates: '57.7,11.97', created_at: '2024-09-04 08:15:00' },
    { id: 8, translator_id: 31, coordinates: null, created_at: '2024-09-05 08:15:00' },
  ];
  await render(<PreviousCheckins />, session.store);
  await waitUntil(() => screen.queryByText('57.7,11.97 '));
  // The button's name joins the coordinates and the formatted day.
  await press('57.7,11.97 Sep 4, 2024');
  expect(app.scenes.pop()).toEqual({ key: 'map', params: { latitude: 57.7, longitude: 11.97 } });
  await press('Delete, 57.7,11.97');
  const [, question, buttons] = alert.mock.calls[0];
  expect(question).toBe('Are you sure you want to delete 57.7,11.97?');
  // Loading the list fails from here on, so the row has to disappear without a successful reload.
  session.server.fail('GET /api/v3/core/translator_locations', 500);
  // The last button of the alert is the one that confirms.
  await act(() => buttons!.at(-1)!.onPress!());
  await waitUntil(() => !screen.queryByText('57.7,11.97 '));
});
