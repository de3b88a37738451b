import { screen } from '@testing-library/react-native';
import { StyleSheet } from 'react-native';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { render } from '../testing/render';
import { CardItem } from './Card';

const { light, medium } = theme.borderColors;

test.each([
  [
    'the padding and border of a header',
    { header: true },
    { padding: moderateScale(10), borderTopWidth: 1.5, borderColor: medium },
  ],
  [
    'a header without padding',
    { header: true, noPadding: true },
    { padding: 0, borderTopWidth: 1.5 },
  ],
  [
    'the border colour of a separator',
    { separator: 'no such colour' },
    { padding: 30, borderColor: light },
  ],
])('keeps %s when `cardItemContainerStyle` sets a padding', async (_, props, style) => {
  await render(<CardItem {...props} cardItemContainerStyle={{ padding: 30 }} />);
  expect(StyleSheet.flatten(screen.root!.props.style)).toMatchObject(style);
});
