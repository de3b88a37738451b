import type { NavigationState } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { Dimensions } from 'react-native';
import { Config } from '@/core/config';
import { plugInNavigator } from '@/core/router';
import { isTablet } from '@/platform/device';
import { lazyPart } from '../lazyPart';
import { buildScenes } from '../scenes';
import { buildNavigators } from './buildNavigators';
import { connectRouter, navigationRef } from './connectRouter';
import { NavigationContainer } from './navigators';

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
  return { Scenes: buildNavigators(scenes, frame), connection: connectRouter(scenes) };
};

/**
 * Android can remount the app while it is running, for example after a change of the text size.
 * Keep the open scenes, so that the user doesn't land on the login screen.
 */
let lastState: NavigationState | undefined;

export function Router() {
  const [{ Scenes, connection }] = useState(build);
  useEffect(() => {
    // `onReady` of the container isn't enough: it is not called again after Fast Refresh.
    connection.plugIn();
    // Until the app is mounted again, `Router` queues all calls.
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
      <Scenes />
    </NavigationContainer>
  );
}
