import { act } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { blogs } from '../blogs';
import { openStore } from '../testing/openStore';
import { useActions, useStore } from './useStore';

test('re-renders a component only when the selected values change', async () => {
  const store = openStore(blogs);
  const onRender = jest.fn();
  let actions!: ReturnType<typeof useActions<typeof blogs>>;
  const Screen = () => {
    actions = useActions(blogs);
    onRender(useStore(({ blogs: { isUrgentInfoClosed } }) => ({ isUrgentInfoClosed })));
    return null;
  };
  await render(<Screen />, store);
  await act(() => store.dispatch({ type: 'BLOG_SET_LOADING', payload: true }));
  expect(onRender).toHaveBeenCalledTimes(1);
  await act(() => actions.setIsUrgentInfoClosed(true));
  expect(onRender.mock.lastCall).toEqual([{ isUrgentInfoClosed: true }]);
});
