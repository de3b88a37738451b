import { NavigationContainer } from '@react-navigation/native';
import { useMemo } from 'react';
import { Dimensions } from 'react-native';
import { Config } from '@/core/config';
import { isTablet } from '@/platform/device';
import { CustomDrawer } from '@/screens/profile/CustomDrawer';
import { buildScenes } from '../scenes';
import { TabBar } from '../TabBar';
import { connectRouter, navigationRef } from './navigator';
import { SceneTree, type Frame } from './SceneTree';

const drawerWidth = () => {
  const { width, height } = Dimensions.get('window');
  return Math.min(width, height) - (Config.ENV === 'OLVENAPP' ? 150 : 0);
};

export function Router() {
  const { scenes, frame, connection } = useMemo(() => {
    const tree = buildScenes({ isTablet: isTablet() });
    const parts: Frame = { TabBar, SideMenu: CustomDrawer, drawerWidth: drawerWidth() };
    return { scenes: tree, frame: parts, connection: connectRouter(tree) };
  }, []);
  return (
    <NavigationContainer
      ref={navigationRef}
      onReady={connection.onReady}
      onStateChange={connection.onChange}
      documentTitle={{ formatter: () => Config.APP_NAME! }}
    >
      <SceneTree scenes={scenes} frame={frame} />
    </NavigationContainer>
  );
}
