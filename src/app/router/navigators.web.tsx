import {
  createNavigatorFactory,
  DrawerActions,
  DrawerRouter,
  StackRouter,
  TabRouter,
  useNavigationBuilder,
  type DrawerNavigationState,
  type DrawerRouterOptions,
  type ParamListBase,
  type StackNavigationState,
  type TabNavigationState,
} from '@react-navigation/native';
import { createContext, use, useMemo, useState, type ReactNode } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { SafeAreaInsetsContext, useSafeAreaInsets } from 'react-native-safe-area-context';
import { useEscapeKey } from '@/components/overlays/keys';
import { useJustOpened } from '@/components/overlays/doubleTaps';
import { useReducedMotion } from '@/platform/motion';
import { useCurrentScene } from './currentScene';
import { SceneLayer, VisitedScenes } from './SceneLayers.web';

// Navigators for the web. They are small, because they load before the first screen: the native ones
// contain gestures and animations that browsers don't need.

export { NavigationContainer } from './NavigationContainer.web';

type Options = {
  presentation?: string;
  drawerStyle?: { width: number; maxWidth: '100%' };
  overlayAccessibilityLabel?: string;
};
type Props = { children: ReactNode; screenOptions?: Options | (() => Options) };

function StackNavigator(props: Props) {
  const { state, descriptors, render } = useNavigationBuilder<
    StackNavigationState<ParamListBase>,
    object,
    {},
    Options,
    {}
  >(StackRouter, props);
  const isMotionReduced = useReducedMotion();
  const isTransparent = (key: string) =>
    descriptors[key].options.presentation === 'transparentModal';
  return render(
    state.routes.map(({ key }, index) => (
      <SceneLayer
        key={key}
        isInFront={index === state.index}
        fadesIn={isTransparent(key) && !isMotionReduced}
        isVisible={state.routes.slice(index + 1).every((above) => isTransparent(above.key))}
      >
        {descriptors[key].render()}
      </SceneLayer>
    )),
  );
}

/** Sets the bottom inset to 0 if there is a tab bar, which already leaves that space free. */
function AboveTabBar({ children }: { children: ReactNode }) {
  const { hidesTabBar } = useCurrentScene();
  const insets = useSafeAreaInsets();
  const aboveBar = useMemo(() => ({ ...insets, bottom: 0 }), [insets]);
  return (
    <SafeAreaInsetsContext value={hidesTabBar ? insets : aboveBar}>
      {children}
    </SafeAreaInsetsContext>
  );
}

function TabNavigator({ tabBar, ...props }: Props & { tabBar: () => ReactNode }) {
  const { state, descriptors, render } = useNavigationBuilder<
    TabNavigationState<ParamListBase>,
    object,
    {},
    Options,
    {}
  >(TabRouter, props);
  return render(
    <View style={styles.fill}>
      <View style={styles.fill}>
        <AboveTabBar>
          <VisitedScenes
            front={state.routes[state.index].key}
            keys={state.routes.map(({ key }) => key)}
            descriptors={descriptors}
          />
        </AboveTabBar>
      </View>
      {tabBar()}
    </View>,
  );
}

const DrawerContext = createContext<'open' | 'closed'>('closed');
export const useDrawerStatus = () => use(DrawerContext);

const Backdrop = ({ label, onPress }: { label?: string; onPress: () => void }) => {
  const isNew = useJustOpened();
  useEscapeKey(onPress);
  return (
    <Pressable
      role="button"
      aria-label={label}
      onPress={() => !isNew && onPress()}
      style={[styles.layer, styles.dim]}
    />
  );
};

function DrawerNavigator({ drawerContent, ...props }: Props & { drawerContent: () => ReactNode }) {
  const { state, descriptors, navigation, render } = useNavigationBuilder<
    DrawerNavigationState<ParamListBase>,
    DrawerRouterOptions,
    {},
    Options,
    {}
  >(DrawerRouter, { defaultStatus: 'closed', ...props });
  const isMotionReduced = useReducedMotion();
  const front = state.routes[state.index].key;
  const { drawerStyle, overlayAccessibilityLabel } = descriptors[front].options;
  const isOpen = state.history.some(({ type }) => type === 'drawer');
  // Renders the menu only after it was first opened, to save time at the start.
  const [wasOpened, setOpened] = useState(false);
  if (isOpen && !wasOpened) setOpened(true);
  return render(
    <DrawerContext value={isOpen ? 'open' : 'closed'}>
      <View aria-hidden={isOpen} style={styles.fill}>
        <VisitedScenes
          front={front}
          keys={state.routes.map(({ key }) => key)}
          descriptors={descriptors}
        />
      </View>
      {isOpen && (
        <Backdrop
          label={overlayAccessibilityLabel}
          onPress={() => navigation.dispatch(DrawerActions.closeDrawer())}
        />
      )}
      <View
        style={[
          styles.drawer,
          !isMotionReduced && styles.sliding,
          drawerStyle,
          !isOpen && styles.closed,
        ]}
      >
        {wasOpened && drawerContent()}
      </View>
    </DrawerContext>,
  );
}

export const createStackNavigator = createNavigatorFactory(StackNavigator);
export const createBottomTabNavigator = createNavigatorFactory(TabNavigator);
export const createDrawerNavigator = createNavigatorFactory(DrawerNavigator);

const styles = StyleSheet.create({
  fill: { flex: 1 },
  layer: StyleSheet.absoluteFill,
  dim: { backgroundColor: 'rgba(0, 0, 0, 0.5)' },
  drawer: { position: 'absolute', top: 0, bottom: 0, left: 0 },
  sliding: { transitionProperty: 'transform', transitionDuration: '0.3s' } as object,
  closed: { transform: 'translateX(-100%)' },
});
