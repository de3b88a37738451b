import type { StackNavigationOptions } from '@react-navigation/stack';
import type { ComponentType } from 'react';
import { DoubleTapGuard } from '@/components/overlays/DoubleTapGuard';
import { AppStore } from '@/core/appStore';
import { get } from '@/i18n';
import { createScreen } from './createScreen';
import { useDrawerLock } from './currentScene';
import {
  createBottomTabNavigator,
  createDrawerNavigator,
  createStackNavigator,
} from './navigators';
import { SideMenuContainer } from './SideMenuContainer';
import { initialChild, type Container } from './tree';

type Frame = {
  TabBar: ComponentType;
  SideMenu: ComponentType;
  drawerWidth: number;
};

const stackOptions: StackNavigationOptions = { headerShown: false };

/**
 * Signed-in users can open the scenes for signed-out users by a link, or to add an account. Disable
 * the swipe back of iOS then: it would lead to the login screen, which they couldn't leave.
 */
const signedOutStackOptions = (): StackNavigationOptions =>
  AppStore.getState().user.isSignedIn ? { ...stackOptions, gestureEnabled: false } : stackOptions;

const overlayOptions: StackNavigationOptions = {
  presentation: 'transparentModal',
  cardStyle: { backgroundColor: 'transparent' },
  cardOverlayEnabled: false,
  animation: 'fade',
  // Disables the swipe down, which would close a question without an answer, or the maintenance
  // notice.
  gestureEnabled: false,
};

/**
 * Builds the navigators of a container and of all containers in it. Call it only once: each call
 * creates new components, so React would remount all screens.
 */
export function buildNavigators(container: Container, frame: Frame): ComponentType {
  const children = container.children.map((child) => ({
    scene: child,
    component: child.kind === 'screen' ? createScreen(child) : buildNavigators(child, frame),
  }));
  const initialRouteName = initialChild(container).key;

  if (container.kind === 'drawer') {
    const Drawer = createDrawerNavigator();
    return function DrawerScenes() {
      const isLocked = useDrawerLock();
      return (
        // Each scene has its own guard against double taps. This one is for the tab bar, which
        // isn't part of a scene.
        <DoubleTapGuard>
          <Drawer.Navigator
            initialRouteName={initialRouteName}
            backBehavior="history"
            drawerContent={() => (
              <SideMenuContainer>
                <frame.SideMenu />
              </SideMenuContainer>
            )}
            screenOptions={() => ({
              headerShown: false,
              drawerType: 'front',
              // A browser window can be narrower than the menu: limit the menu to the width of the
              // window.
              drawerStyle: { width: frame.drawerWidth, maxWidth: '100%' },
              overlayAccessibilityLabel: get('CLOSE'),
              swipeEnabled: !isLocked,
            })}
          >
            {children.map(({ scene, component }) => (
              <Drawer.Screen key={scene.key} name={scene.key} component={component} />
            ))}
          </Drawer.Navigator>
        </DoubleTapGuard>
      );
    };
  }

  if (container.kind === 'tabs') {
    const Tabs = createBottomTabNavigator();
    // Only the outermost tabs have a tab bar. It stays visible below nested tabs.
    const isNested = container.key !== 'tabbar';
    return () => (
      <Tabs.Navigator
        initialRouteName={initialRouteName}
        backBehavior="history"
        tabBar={() => (isNested ? null : <frame.TabBar />)}
        screenOptions={{ headerShown: false, lazy: true }}
      >
        {children.map(({ scene, component }) => (
          <Tabs.Screen key={scene.key} name={scene.key} component={component} />
        ))}
      </Tabs.Navigator>
    );
  }

  const Stack = createStackNavigator();
  const isLightbox = container.kind === 'lightbox';
  const screenOptions = initialRouteName === 'login' ? signedOutStackOptions : stackOptions;
  return () => (
    <Stack.Navigator initialRouteName={initialRouteName} screenOptions={screenOptions}>
      {children.map(({ scene, component }) => (
        <Stack.Screen
          key={scene.key}
          name={scene.key}
          component={component}
          options={isLightbox && scene.kind === 'screen' ? overlayOptions : undefined}
        />
      ))}
    </Stack.Navigator>
  );
}
