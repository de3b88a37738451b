/*
 * Renders the draft scene without passing a store, and expects twelve badges and the year.
 */
import { screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { MonthlyHistory } from './MonthlyHistory';

test('shows sample figures in the monthly history', async () => {
  await render(<MonthlyHistory />);
  expect(screen.getAllByText('21')).toHaveLength(12);
  screen.getByText('2018');
});
