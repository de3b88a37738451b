import { fireEvent, screen } from '@testing-library/react-native';
import { StyleSheet } from 'react-native';
import { render } from '@/components/testing/render';
import { Chart } from './Chart';

test('zooms a chart with two fingers, and scrolls it with one', async () => {
  const pressed = jest.fn();
  const secondBar = () => screen.getByRole('button', { name: 'M2 26, 2.00' });
  const data = [1, 2, 3].map((v) => ({ v, name: `M${v}\n26`, month: `2026-0${v}` }));
  await render(<Chart width={300} height={200} data={data} onPressInEvent={pressed} />);
  const places = () =>
    screen
      .getAllByRole('button')
      .map(({ props }) => Math.round(StyleSheet.flatten(props.style).left));
  const touch = (event: string, ...fingers: number[]) =>
    fireEvent(screen.root!, event, {
      nativeEvent: { touches: fingers.map((pageX) => ({ pageX, pageY: 50 })) },
    });
  const [first, second, third] = places();
  await touch('responderGrant', 140, 160);
  await touch('responderMove', 130, 170);
  // Zooming keeps the point in the middle between the two fingers in place.
  expect(places()).toEqual([2 * first - second, second, 2 * third - second]);

  await touch('responderMove', 150);
  await touch('responderMove', 190);
  expect(places()[1]).toBe(second + 40);
  await fireEvent.press(secondBar());
  expect(pressed).not.toHaveBeenCalled();
  await touch('responderTerminate');
  await fireEvent.press(secondBar());
  expect(pressed).toHaveBeenCalledWith(data[1]);
});
