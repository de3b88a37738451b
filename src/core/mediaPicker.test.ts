/*
 * Runs the picker on a mocked device, where `picks` holds what the user selects. Files arrive
 * through callbacks, so the tests wrap these in promises or use mock functions.
 */
import * as alerts from '@/platform/alert';
import { mockDevice } from '@/platform/testing/mockDevice';
import { MediaPicker, type MediaRecord } from './mediaPicker';
import './testing/app';

const picture = { uri: 'file:///photo.png', type: 'image/png', fileName: 'photo.png' };

// The last column is the field that holds the file name: `name` after shrinking, otherwise
// `fileName`. A side of 1001 is just above the limit of 1000.
test.each([
  ['keeps the size of a small picture', true, 1000, 800, 'fileName'],
  ['shrinks a large picture', true, 1001, 800, 'name'],
  ['keeps the size of a large picture if resizing is off', false, 4000, 3000, 'fileName'],
] as const)('%s', async (_, isOn, width, height, name) => {
  // The setting stays changed after a test, so each case sets it.
  MediaPicker.enableResizeImage = isOn;
  mockDevice.picks.picture = { ...picture, width, height };
  const picked = await new Promise<MediaRecord>((take) => void MediaPicker.onOpenGallery(take));
  expect([!!picked.uri, !!picked[name]]).toEqual([true, true]);
  // The small picture is exactly 1000 wide, so 1000 is right for both cases with resizing on.
  expect(Math.max(picked.width!, picked.height!)).toBe(isOn ? 1000 : width);
});

test('returns no file when the user closes the file picker or the camera', async () => {
  mockDevice.picks.picture = null;
  mockDevice.picks.document = null;
  const onPicked = jest.fn();
  await MediaPicker.onOpenDocument(onPicked);
  expect(onPicked).not.toHaveBeenCalled();
  // Unlike the document picker, the camera reports a cancelled selection, as an empty record.
  await MediaPicker.onOpenCamera(onPicked);
  expect(onPicked).toHaveBeenCalledWith({}, 'camera');
});

test('offers only the requested sources for a file, such as the camera and the gallery', async () => {
  const ask = jest.spyOn(alerts, 'showAlert').mockImplementation(() => {});
  mockDevice.picks.picture = { ...picture, width: 1, height: 1 };
  const picked = new Promise((take) =>
    MediaPicker.showDocumentPicker((_file, source) => take(source), ['camera', 'gallery']),
  );
  // The third argument of the alert is its list of buttons, in the order of the requested sources.
  const buttons = ask.mock.calls[0][2]!;
  expect(buttons.map(({ text }) => text)).toEqual(['Camera', 'Gallery', 'Cancel']);
  buttons[1].onPress!();
  expect(await picked).toBe('gallery');
});
