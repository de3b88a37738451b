import type { StackNavigationOptions } from '@react-navigation/stack';
import { Component, useRef, type ComponentType, type ReactNode } from 'react';
import { Platform, StyleSheet, View, type HostInstance } from 'react-native';
import { useSelector } from 'react-redux';
import { ResetOnLeave } from '@/components/frame/ResetOnLeave';
import { SceneContext } from '@/components/frame/sceneContext';
import { useFocusTrap } from '@/components/overlays/focus';
import { DoubleTapGuard } from '@/components/overlays/DoubleTapGuard';
import { AppStore, type RootState } from '@/core/appStore';
import { CrashReporter } from '@/core/crashReporter';
import { get } from '@/i18n';
import { LoginGate } from '../LoginGate';
import { lazyPart } from '../lazyPart';
import { idsIn } from './connectRouter';
import { useDrawerLock } from './currentScene';
import {
  createBottomTabNavigator,
  createDrawerNavigator,
  createStackNavigator,
  useDrawerStatus,
} from './navigators';
import { initialChild, type Container, type Screen } from './tree';

type Frame = {
  TabBar: ComponentType;
  SideMenu: ComponentType;
  drawerWidth: number;
};

/** Passes the parameters of a scene to its screen as props. */
const createScreen = (scene: Screen): ComponentType<any> => {
  const { title, mainScene, onMenu, params, resetsOnLeave } = scene;
  const frame = { title, mainScene, onMenu };
  const Component = scene.key === 'login' ? LoginGate : lazyPart(scene.key);
  const SceneScreen = ({ route }: { route: { params?: { key?: string } } }) => {
    // Re-render the screen when the language changes: `get` reads the texts during rendering.
    useSelector((root: RootState) => root.user.language);
    // `key` is the scene's React key, not a prop: `Router.refresh({ key })` remounts the screen.
    const { key, ...given } = { ...params, ...route.params };
    const content = <Component title={title} {...given} />;
    return (
      <SceneContext value={frame}>
        <DoubleTapGuard>
          {/* The key remounts the screen for another record, so that no input is carried over. */}
          <SceneErrorBoundary key={[key, ...idsIn(given)].join(' ')}>
            {resetsOnLeave ? <ResetOnLeave scene={scene.key}>{content}</ResetOnLeave> : content}
          </SceneErrorBoundary>
        </DoubleTapGuard>
      </SceneContext>
    );
  };
  SceneScreen.displayName = `Scene(${scene.key})`;
  return SceneScreen;
};

const stackOptions: StackNavigationOptions = { headerShown: false };

/**
 * On iOS, a swipe from the edge leads back to the login screen. Disable it for signed-in users, who
 * open these scenes by a link or to add an account: they couldn't leave the login screen.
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
 * While the menu is closed, hides it from the keyboard and screen readers. While it is open, hides
 * the rest of the app from them.
 */
function SideMenuContainer({ children }: { children: ReactNode }) {
  const isOpen = useDrawerStatus() === 'open';
  const menu = useRef<HostInstance>(null);
  useFocusTrap(menu, isOpen);
  return (
    <View
      ref={menu}
      role="navigation"
      tabIndex={-1}
      aria-hidden={!isOpen}
      style={[styles.menu, !isOpen && styles.closedMenu]}
    >
      <DoubleTapGuard opening={isOpen}>{children}</DoubleTapGuard>
    </View>
  );
}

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
              // Limit the width of the menu: browser windows can be narrower.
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

const BrokenScreen = lazyPart('BrokenScreen');

type Props = { children: ReactNode };

/**
 * If a screen throws while rendering, shows an error instead of this screen, and not instead of the
 * whole app. React only supports error boundaries as classes.
 */
export class SceneErrorBoundary extends Component<Props, { isBroken: boolean }> {
  state = { isBroken: false };

  static getDerivedStateFromError = () => ({ isBroken: true });

  componentDidCatch(error: unknown) {
    CrashReporter.recordError(error);
  }

  render() {
    if (!this.state.isBroken) return this.props.children;
    return <BrokenScreen onRetry={() => this.setState({ isBroken: false })} />;
  }
}

const styles = StyleSheet.create({
  menu: { flex: 1, outlineStyle: 'solid', outlineColor: 'transparent' },
  // On the web, `aria-hidden` doesn't keep the keyboard away. On native it is enough, and the menu
  // must be visible while a swipe opens it.
  closedMenu: Platform.select({ web: { visibility: 'hidden' } as object, default: {} }),
});
