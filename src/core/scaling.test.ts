/*
 * Checks rounded sizes for several windows. Orientation makes no difference, and sizes stop
 * growing at 430 by 932.
 */
import { Dimensions } from 'react-native';
import { moderateScale, scale, verticalScale } from './scaling';

test.each([
  ['a screen of the design size', 350, 680, [100, 100, 100]],
  ['a phone in landscape', 680, 350, [100, 100, 100]],
  ['a large phone', 420, 816, [120, 120, 110]],
  ['a tablet', 1024, 1366, [123, 137, 111]],
  ['a wide window', 1920, 1080, [123, 137, 111]],
])('scales sizes to fit %s', (_, width, height, expected) => {
  // For the large phone, 420 / 350 gives 120, and `moderateScale` adds only half of the extra 20.
  Dimensions.set({ window: { width, height, scale: 2, fontScale: 1 } });
  expect([scale(100), verticalScale(100), moderateScale(100)].map(Math.round)).toEqual(expected);
});
