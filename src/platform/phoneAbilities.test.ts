/*
 * Runs the wrappers for calendar, location, camera, dialer and dialogs against `mockDevice`, a
 * simulated device held in memory. Each test goes through the wrapper's public functions, then
 * reads `mockDevice` or a spy to see what reached the device. Writing to `mockDevice`, such as a
 * null position, decides how the device responds next. Where behavior depends on the platform or
 * the app state, the test overrides `Platform.OS` or `AppState.currentState` itself.
 */
import { startActivityAsync } from 'expo-intent-launcher';
import { Alert, AppState, Linking, Platform } from 'react-native';
import { cancelOpenAlerts, showAlert } from './alert';
import * as calendar from './calendar';
import { callNow } from './dialer';
import { pickPicture, shrinkPicture, takePicture } from './camera';
import { askLocationPermission, currentPosition, watchPosition } from './location';
import { mockDevice } from './testing/mockDevice';

jest.mock('expo-intent-launcher', () => ({ startActivityAsync: jest.fn() }));

test('an event is saved in the primary calendar, found, changed in place and removed', async () => {
  const details = { startDate: '2030-05-02T07:00:00.000Z', endDate: '2030-05-02T08:00:00.000Z' };
  // The alarm is given as 90 minutes before the start, and is stored as an offset with the
  // opposite sign, -90.
  await calendar.saveEvent('Booking', { ...details, alarms: [{ date: 90 }] });
  expect(mockDevice.calendar.events).toMatchObject([
    { calendarId: 'work', alarms: [{ relativeOffset: -90 }] },
  ]);
  const year = [new Date('2030-01-01'), new Date('2030-12-31')] as const;
  const [event] = await calendar.findEvents(...year);
  // Passing `event` updates it instead of adding a second one, so the list below must still have
  // exactly one entry. Its alarm stays, although these details name none.
  await calendar.saveEvent('Moved', { ...details, event });
  expect(mockDevice.calendar.events).toMatchObject([{ title: 'Moved', alarms: [{}] }]);
  // The event is in the calendar `work`, so a search limited to `home` finds nothing.
  expect(await calendar.findEvents(...year, ['home'])).toEqual([]);
  await calendar.removeEvent(event);
  await expect(calendar.removeEvent(event)).rejects.toThrow();
});

test('a position that does not come in time is an error, not an endless wait', async () => {
  const options = { highAccuracy: true, timeout: 50, maximumAge: 0 };
  expect((await currentPosition(options)).coords).toEqual(mockDevice.location.position);
  // Without a position, only the timeout of 50 ms can end the wait.
  mockDevice.location.position = null;
  await expect(currentPosition(options)).rejects.toThrow('in time');
  // `watchPosition` reports errors to its third argument, so the promise resolves with the error
  // instead of rejecting.
  const error = await new Promise<Error>((resolve) => watchPosition(options, jest.fn(), resolve));
  expect(error.message).toContain('in time');
  mockDevice.location.permission = 'whenInUse';
  // Access during use doesn't satisfy a request for `always`.
  expect(await askLocationPermission('always')).toBe('denied');
  expect(await askLocationPermission('whenInUse')).toBe('authorized');
});

test('a picture keeps its shape when it shrinks; going back gives none', async () => {
  expect(await pickPicture()).toBeNull();
  const tall = {
    uri: 'file:///a.png',
    type: 'image/png',
    fileName: 'a.png',
    width: 800,
    height: 2000,
  };
  mockDevice.picks.picture = tall;
  expect(await pickPicture()).toEqual(tall);
  // The limit applies to the longer side: 2000 becomes 1000, and 800 is halved to 400 with it. The
  // result is a JPEG, so the extension changes too.
  expect(await shrinkPicture(tall, 1000)).toMatchObject({
    fileName: 'a.jpg',
    type: 'image/jpeg',
    width: 400,
    height: 1000,
  });
  mockDevice.picks.cameraAccess = false;
  expect(await takePicture()).toBeNull();
});

test('Android calls a number at once, and leaves a code to whoever reads it on the dial pad', async () => {
  jest.replaceProperty(Platform, 'OS', 'android');
  const dial = jest.spyOn(Linking, 'openURL').mockResolvedValue();
  await callNow('+46 70-123');
  expect(startActivityAsync).toHaveBeenCalledWith(expect.any(String), { data: 'tel:+4670123' });
  // A number with `*` or `#` opens the dial pad instead, so the count of direct calls stays at 1.
  // The `#` is encoded, as it would otherwise start a URL fragment.
  await callNow('**21*0900 123#');
  expect(startActivityAsync).toHaveBeenCalledTimes(1);
  expect(dial).toHaveBeenCalledWith('tel:**21*0900123%23');
  jest.restoreAllMocks();
});

test('a dialog that comes while the app is in the background is shown on the return to it', () => {
  const shown = jest.spyOn(Alert, 'alert').mockImplementation();
  const changes = jest.spyOn(AppState, 'addEventListener');
  AppState.currentState = 'background';
  showAlert('The booking has expired', '');
  expect(shown).not.toHaveBeenCalled();
  AppState.currentState = 'active';
  // Setting `currentState` notifies nobody, so the listener that `showAlert` registered is called
  // by hand.
  changes.mock.lastCall![1]('active');
  expect(shown).toHaveBeenCalledTimes(1);
});

test('a question that is taken away, as by the next on Android, or whose account is left counts as declined', () => {
  const shown = jest.spyOn(Alert, 'alert').mockImplementation();
  const answers: string[] = [];
  const answer = (text: string) => ({ text, onPress: () => void answers.push(text) });
  const no = { ...answer('No'), style: 'cancel' as const };
  showAlert('Switch user?', '', [no, answer('Yes')]);
  shown.mock.lastCall![3]!.onDismiss!();
  expect(answers).toEqual(['No']);
  showAlert('Cancel the booking?', '', [no, answer('Yes')]);
  cancelOpenAlerts();
  // A late press of Yes must not count: `cancelOpenAlerts` has already answered No.
  shown.mock.lastCall![2]![1].onPress!();
  expect(answers).toEqual(['No', 'No']);
});
