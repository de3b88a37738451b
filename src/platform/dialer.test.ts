/*
 * Checks which of two ways `callNow` takes on Android, with both the call intent and the opening
 * of links mocked.
 */
import { startActivityAsync } from 'expo-intent-launcher';
import { Linking, Platform } from 'react-native';
import { callNow } from './dialer';

jest.mock('expo-intent-launcher', () => ({ startActivityAsync: jest.fn() }));

test('calls phone numbers at once on Android, but opens the dialer for codes like **21#', async () => {
  jest.replaceProperty(Platform, 'OS', 'android');
  const dial = jest.spyOn(Linking, 'openURL').mockResolvedValue();
  await callNow('+46 70-123');
  expect(startActivityAsync).toHaveBeenCalledWith(expect.any(String), { data: 'tel:+4670123' });
  await callNow('**21*0900 123#');
  // Still one call, from the first number: the code went to `dial`, with its # escaped as %23.
  expect(startActivityAsync).toHaveBeenCalledTimes(1);
  expect(dial).toHaveBeenCalledWith('tel:**21*0900123%23');
});
