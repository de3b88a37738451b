import {
  BaseNavigationContainer,
  createNavigatorFactory,
  DrawerActions,
  DrawerRouter,
  StackRouter,
  TabRouter,
  useNavigationBuilder,
  type DrawerNavigationState,
  type DrawerRouterOptions,
  type NavigationContainerRefWithCurrent,
  type ParamListBase,
  type StackNavigationState,
  type TabNavigationState,
} from '@react-navigation/native';
import {
  createContext,
  use,
  useEffect,
  useMemo,
  useRef,
  useState,
  type ComponentProps,
  type ReactElement,
  type ReactNode,
} from 'react';
import { Pressable, StyleSheet, View, type HostInstance } from 'react-native';
import { SafeAreaInsetsContext, useSafeAreaInsets } from 'react-native-safe-area-context';
import { useSelector } from 'react-redux';
import { useRestoreFocus } from '@/components/overlays/focus.web';
import { useEscapeKey } from '@/components/overlays/keys';
import { useJustOpened } from '@/components/overlays/doubleTaps';
import { pushHistoryEntry, onBackKey } from '@/platform/backKey.web';
import { useReducedMotion } from '@/platform/motion';
import type { RootState } from '@/core/appStore';
import { useCurrentScene } from './currentScene';

/*
 * Navigators for the web. They are small, because they load before the first screen: the native
 * ones contain gestures and animations that browsers don't need.
 */

type Options = {
  presentation?: string;
  drawerStyle?: { width: number; maxWidth: '100%' };
  overlayAccessibilityLabel?: string;
};
type Props = { children: ReactNode; screenOptions?: Options | (() => Options) };
type Descriptors = Record<string, { options: Options; render(): ReactElement }>;

/**
 * Renders a scene. If it isn't in front, it stays mounted, but the keyboard and screen readers
 * can't reach it. It can be visible below a transparent overlay.
 */
const Layer = ({
  isInFront,
  isVisible = isInFront,
  fadesIn,
  children,
}: {
  isInFront: boolean;
  isVisible?: boolean;
  fadesIn?: boolean;
  children: ReactNode;
}) => {
  const view = useRef<HTMLElement & HostInstance>(null);
  useRestoreFocus(view, isInFront);
  return (
    <View
      ref={view}
      aria-hidden={!isInFront}
      style={[
        styles.layer,
        fadesIn && styles.fading,
        !isInFront && styles.inactive,
        !isVisible && styles.hidden,
      ]}
    >
      {children}
    </View>
  );
};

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
      <Layer
        key={key}
        isInFront={index === state.index}
        fadesIn={isTransparent(key) && !isMotionReduced}
        isVisible={state.routes.slice(index + 1).every((above) => isTransparent(above.key))}
      >
        {descriptors[key].render()}
      </Layer>
    )),
  );
}

/** Renders the scenes that the user has visited, and shows the one in front. */
function VisitedScenes({
  front,
  keys,
  descriptors,
}: {
  front: string;
  keys: string[];
  descriptors: Descriptors;
}) {
  const [visited, setVisited] = useState([front]);
  if (!visited.includes(front)) setVisited([...visited, front]);
  return keys
    .filter((key) => visited.includes(key))
    .map((key) => (
      <Layer key={key} isInFront={key === front}>
        {descriptors[key].render()}
      </Layer>
    ));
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

/**
 * Replaces React Navigation's container by one without support for links, themes and page titles.
 * Also handles the back key on screens without a `SceneFrame`.
 */
export function NavigationContainer({
  ref,
  onStateChange,
  ...props
}: ComponentProps<typeof BaseNavigationContainer> & {
  ref: NavigationContainerRefWithCurrent<ParamListBase>;
}) {
  usePageLanguage();
  useEffect(
    () =>
      onBackKey(() => {
        if (ref.canGoBack()) ref.goBack();
        return true;
      }),
    [ref],
  );
  return (
    <BaseNavigationContainer
      {...props}
      ref={ref}
      onStateChange={(state) => {
        pushHistoryEntry();
        onStateChange?.(state);
      }}
    />
  );
}

export const createStackNavigator = createNavigatorFactory(StackNavigator);
export const createBottomTabNavigator = createNavigatorFactory(TabNavigator);
export const createDrawerNavigator = createNavigatorFactory(DrawerNavigator);

/** The browser's language tags, where they differ from the app's codes. */
const tags: Record<string, string> = { nor: 'no', ger: 'de' };

/** Sets the language of the page, for screen readers and the browser's translation. */
function usePageLanguage() {
  const language = useSelector((root: RootState) => root.user.language);
  useEffect(() => {
    document.documentElement.lang = tags[language] ?? language;
  }, [language]);
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  layer: StyleSheet.absoluteFill,
  fading: { animationKeyframes: { from: { opacity: 0 } }, animationDuration: '0.15s' } as object,
  inactive: { pointerEvents: 'none' },
  // `visibility` keeps the scroll position of a hidden scene, unlike `display: none`.
  hidden: { visibility: 'hidden' } as object,
  dim: { backgroundColor: 'rgba(0, 0, 0, 0.5)' },
  drawer: { position: 'absolute', top: 0, bottom: 0, left: 0 },
  sliding: { transitionProperty: 'transform', transitionDuration: '0.3s' } as object,
  closed: { transform: 'translateX(-100%)' },
});
