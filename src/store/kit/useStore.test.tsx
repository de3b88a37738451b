import { act } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { blogs } from '../blogs';
import { openStore } from '../testing/openStore';
import { useActions, useStore } from './useStore';

test('a screen is drawn anew with what it shows, and with nothing else of the module', async () => {
  const store = openStore(blogs);
  const drawn = jest.fn();
  let actions!: ReturnType<typeof useActions<typeof blogs>>;
  const Screen = () => {
    actions = useActions(blogs);
    drawn(useStore(({ blogs: { isUrgentInfoClosed } }) => ({ isUrgentInfoClosed })));
    return null;
  };
  await render(<Screen />, store);
  await act(() => store.dispatch({ type: 'BLOG_SET_LOADING', payload: true }));
  expect(drawn).toHaveBeenCalledTimes(1);
  await act(() => actions.setIsUrgentInfoClosed(true));
  expect(drawn.mock.lastCall).toEqual([{ isUrgentInfoClosed: true }]);
});
