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
 * Android can take the app's screen away and draw it anew while all else goes on, as after a change of
 * the phone's text size. People are to find it where they left it, and not at the login.
 */
let left: NavigationState | undefined;

export function Router() {
  const [{ Scenes, connection }] = useState(build);
  useEffect(() => {
    // Not the container's own signal: a developer's edit unplugs the navigator, and no new one would come.
    connection.plugIn();
    // What is opened until it is drawn again waits for that.
    return () => plugInNavigator(undefined);
  }, [connection]);
  return (
    <NavigationContainer
      ref={navigationRef}
      initialState={left}
      onStateChange={(state) => {
        left = state;
        connection.onChange();
      }}
    >
      <Scenes />
    </NavigationContainer>
  );
}
