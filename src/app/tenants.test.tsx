import { act, fireEvent, screen } from '@testing-library/react-native';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { setUpSession } from '@/store/testing/session';
import { closeApp, openApp, settle } from './testing/openApp';

const session = setUpSession({ user: null });
afterEach(closeApp);

test('shows the menu button in the list of tenants only when it was opened from the menu', async () => {
  const menuButtons = () => screen.queryAllByRole('button', { name: get('MENU') });
  await openApp(session);
  const payload = { email: 'mikkel@example.com', password: 'interpret', user_agent: '' };
  await act(() => void session.store.dispatch({ type: 'AUTH_ON_LOGIN', payload }));
  await settle(session);
  expect(Router.currentScene()).toBe('tenants');
  expect(menuButtons()).toHaveLength(0);

  await act(() => Router.open('todaysDashboard'));
  await fireEvent.press(
    screen.getByRole('button', { name: get('TENANTS'), includeHiddenElements: true }),
  );
  await settle(session);
  expect(Router.currentScene()).toBe('tenants');
  expect(menuButtons()).toHaveLength(1);
});
