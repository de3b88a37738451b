/*
 * Shows a slider at the middle of its five steps: 3 in a range from 1 to 5.
 */
import type { Example } from '.';
import { theme } from '@/core/theme';
import { Slider } from '../forms/Slider';

export default [
  {
    title: 'Five steps',
    render: () => (
      <Slider
        accessibilityLabel="Text size"
        value={3}
        minimumValue={1}
        maximumValue={5}
        step={1}
        thumbTintColor={theme.colors.primary}
      />
    ),
  },
] satisfies Example[];
