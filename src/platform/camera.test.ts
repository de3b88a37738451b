/*
 * Checks the picture functions against a mocked device, whose `picks` decide what the user chooses
 * or refuses. Before each test, `tall` becomes the chosen picture again.
 */
import { pickPicture, shrinkPicture, takePicture } from './camera';
import { mockDevice } from './testing/mockDevice';

const tall = {
  uri: 'file:///a.png',
  type: 'image/png',
  fileName: 'a.png',
  width: 800,
  height: 2000,
};

beforeEach(() => {
  mockDevice.picks.picture = tall;
});

test('returns the chosen picture, or null if the user cancels', async () => {
  expect(await pickPicture()).toEqual(tall);
  mockDevice.picks.picture = null;
  expect(await pickPicture()).toBeNull();
});

// The height is the longer side, so it becomes 1000, and the width follows: 800 × 1000 / 2000 =
// 400.
test('keeps the proportions of a picture that is shrunk', async () =>
  expect(await shrinkPicture(tall, 1000)).toMatchObject({
    fileName: 'a.jpg',
    type: 'image/jpeg',
    width: 400,
    height: 1000,
  }));

test('returns null if the user refuses access to the camera', async () => {
  mockDevice.picks.cameraAccess = false;
  expect(await takePicture()).toBeNull();
});
