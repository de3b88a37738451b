import type { StackNavigationOptions } from '@react-navigation/stack';
import { Component, useRef, type ComponentType, type ReactNode } from 'react';
import { Platform, StyleSheet, View, type HostInstance } from 'react-native';
import { useSelector } from 'react-redux';
import { SceneContext } from '@/components/frame/sceneContext';
import { useFocusTrap } from '@/components/overlays/focus';
import { DoubleTapGuard } from '@/components/overlays/DoubleTapGuard';
import { AppStore, type RootState } from '@/core/appStore';
import { CrashReporter } from '@/core/crashReporter';
import { get } from '@/i18n';
import { LoginGate } from '../LoginGate';
import { lazyPart } from '../lazyPart';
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

/** Gives a screen the parameters of its scene as plain properties. */
const componentOf = (scene: Screen): ComponentType<any> => {
  const { title, mainScene, onMenu, params } = scene;
  const frame = { title, mainScene, onMenu };
  const Component = scene.key === 'login' ? LoginGate : lazyPart(scene.key);
  const SceneScreen = ({ route }: { route: { params?: { key?: string } } }) => {
    // Texts are looked up while a screen draws, so a new language draws them all anew.
    useSelector((root: RootState) => root.user.language);
    // A scene that is refreshed with another key starts from the beginning.
    const { key, ...given } = { ...params, ...route.params };
    return (
      <SceneContext value={frame}>
        <DoubleTapGuard>
          <SceneErrorBoundary key={key}>
            <Component title={title} {...given} />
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
 * A finger drawn in from the side of an iPhone leads back to the login. Whoever is signed in, and came
 * by a mailed link or while adding an account, would find no way on from there.
 */
const optionsOverLogin = (): StackNavigationOptions =>
  AppStore.getState().user.isSignedIn ? { ...stackOptions, gestureEnabled: false } : stackOptions;

const overlayOptions: StackNavigationOptions = {
  presentation: 'transparentModal',
  cardStyle: { backgroundColor: 'transparent' },
  cardOverlayEnabled: false,
  animation: 'fade',
  // A finger drawn down from the top would close a question unanswered, or the maintenance notice.
  gestureEnabled: false,
};

/** Screen reader and keyboard find the menu only while it is open, and then nothing else. */
function SideMenuPlace({ children }: { children: ReactNode }) {
  const isOpen = useDrawerStatus() === 'open';
  const place = useRef<HostInstance>(null);
  useFocusTrap(place, isOpen);
  return (
    <View
      ref={place}
      role="navigation"
      tabIndex={-1}
      aria-hidden={!isOpen}
      style={[styles.menu, !isOpen && styles.closedMenu]}
    >
      <DoubleTapGuard opening={isOpen}>{children}</DoubleTapGuard>
    </View>
  );
}

/** Builds the navigators from the scene table, once; each container knows only its own children. */
export function buildNavigators(container: Container, frame: Frame): ComponentType {
  const children = container.children.map((child) => ({
    scene: child,
    component: child.kind === 'screen' ? componentOf(child) : buildNavigators(child, frame),
  }));
  const initialRouteName = initialChild(container).key;

  if (container.kind === 'drawer') {
    const Drawer = createDrawerNavigator();
    return function DrawerScenes() {
      const isLocked = useDrawerLock();
      return (
        // With the tab bar, which no scene holds.
        <DoubleTapGuard>
          <Drawer.Navigator
            initialRouteName={initialRouteName}
            backBehavior="history"
            drawerContent={() => (
              <SideMenuPlace>
                <frame.SideMenu />
              </SideMenuPlace>
            )}
            screenOptions={() => ({
              headerShown: false,
              drawerType: 'front',
              // A window can become smaller than it was at the start.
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
    // The tabs of a group inside the tabs are reached by the same bar.
    const inner = container.key !== 'tabbar';
    return () => (
      <Tabs.Navigator
        initialRouteName={initialRouteName}
        backBehavior="history"
        tabBar={() => (inner ? null : <frame.TabBar />)}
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
  const screenOptions = initialRouteName === 'login' ? optionsOverLogin : stackOptions;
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

/** One screen that can't be drawn must not take the whole app down. React offers this to classes only. */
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
  // Phones hide it by `aria-hidden` alone, and show it while a finger draws it in.
  closedMenu: Platform.select({ web: { visibility: 'hidden' } as object, default: {} }),
});
