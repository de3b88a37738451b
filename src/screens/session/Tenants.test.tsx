import { act, fireEvent, screen } from '@testing-library/react-native';
import { mockNavigator } from '@/components/testing/mockNavigator';
import { render } from '@/components/testing/render';
import { Tenants } from './Tenants';
import { dispatch, recordActions } from './testing/recordActions';

const dispatched = recordActions();
const press = (name: string | RegExp) => fireEvent.press(screen.getByRole('button', { name }));

test('switches to the chosen tenant, and opens the dashboard', async () => {
  const { calls: scenes } = mockNavigator('tenants');
  const tenants = ['Sverige', 'Norge', 'Danmark'].map((name, index) => ({ id: index + 1, name }));
  await act(() => {
    dispatch({ type: 'USER_SET_USER_DETAILS', userDetails: { id: 1 } });
    dispatch({ type: 'USER_SET_TENANTS', payload: tenants });
  });
  await render(<Tenants />);
  // The rows need a height in pixels: with a height in percent, native apps couldn't scroll to the
  // third row.
  const row = screen.getByRole('button', { name: 'Norge' }).parent!;
  const list = row.parent!.parent!;
  await fireEvent(list, 'layout', { nativeEvent: { layout: { height: 400 } } });
  expect(row).toHaveStyle({ minHeight: 160 });
  await press('Norge');
  expect(dispatched).toContainEqual({
    type: 'USER_ON_SELECT_TENANT',
    payload: { id: 2, name: 'Norge', userSelected: true },
  });
  expect(scenes).toEqual(['reset todaysDashboard']);
});
