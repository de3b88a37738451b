import { useState } from 'react';
import { Dimensions } from 'react-native';
import { Config } from '@/core/config';
import { isTablet } from '@/platform/device';
import { later } from '../later';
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
    TabBar: later('TabBar'),
    SideMenu: later('SideMenu'),
    drawerWidth: drawerWidth(),
  };
  return { Scenes: buildNavigators(scenes, frame), connection: connectRouter(scenes) };
};

export function Router() {
  const [{ Scenes, connection }] = useState(build);
  return (
    <NavigationContainer
      ref={navigationRef}
      onReady={connection.onReady}
      onStateChange={connection.onChange}
    >
      <Scenes />
    </NavigationContainer>
  );
}
