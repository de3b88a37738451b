import type { NavigationState } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { Dimensions } from 'react-native';
import { Config } from '@/core/config';
import { plugInNavigator } from '@/core/router';
import { isTablet } from '@/platform/device';
import { lazyPart } from '../lazyPart';
import { buildScenes } from '../scenes';
import { buildNavigators } from './buildNavigators';
import { connectRouter } from './connectRouter';
import { NavigationContainer } from './navigators';
import { navigationRef } from './openScenes';

const drawerWidth = () => {
  const { width, height } = Dimensions.get('window');
  return Math.min(width, height) - (Config.ENV === 'OLVENAPP' ? 150 : 0);
};

const build = () => {
  const scenes = buildScenes({ isTablet: isTablet() });
  const frame = {
    TabBar: lazyPart('TabBar'),
    SideMenu: lazyPart('SideMenu'),
    drawerWidth: drawerWidth(),
  };
  return { Navigators: buildNavigators(scenes, frame), connection: connectRouter(scenes) };
};

/**
 * The scenes that were open when the app was last mounted. Android can remount the running app, for
 * example after a change of the text size: without them, the user would land on the login screen.
 */
let lastState: NavigationState | undefined;

/** Renders the open scenes. `Router` of `core` controls which ones are open. */
export function AppScenes() {
  const [{ Navigators, connection }] = useState(build);
  useEffect(() => {
    // Connect `Router` in this effect and not in the container's `onReady`, which Fast Refresh
    // doesn't call again.
    connection.plugIn();
    // While the app is unmounted, `Router` queues all calls.
    return () => plugInNavigator(undefined);
  }, [connection]);
  return (
    <NavigationContainer
      ref={navigationRef}
      initialState={lastState}
      onStateChange={(state) => {
        lastState = state;
        connection.onChange();
      }}
    >
      <Navigators />
    </NavigationContainer>
  );
}
