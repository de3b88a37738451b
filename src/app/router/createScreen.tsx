import type { ComponentType } from 'react';
import { useSelector } from 'react-redux';
import { ResetOnLeave } from '@/components/frame/tabVisits';
import { SceneContext } from '@/components/frame/sceneContext';
import { DoubleTapGuard } from '@/components/overlays/DoubleTapGuard';
import type { RootState } from '@/core/appStore';
import { lazyPart } from '../lazyPart';
import { LoginGate } from '../LoginGate';
import { idsIn } from './openRoute';
import { SceneErrorBoundary } from './SceneErrorBoundary';
import type { Screen } from './tree';

export const createScreen = (scene: Screen): ComponentType<any> => {
  const { title, mainScene, onMenu, params, resetsOnLeave } = scene;
  const frameSettings = { title, mainScene, onMenu };
  const Component = scene.key === 'login' ? LoginGate : lazyPart(scene.key);
  const SceneScreen = ({ route }: { route: { params?: { key?: string } } }) => {
    // Re-render the screen when the language changes: `get` reads the texts during rendering.
    useSelector((root: RootState) => root.user.language);
    // `key` is the scene's React key, not a prop: `Router.refresh({ key })` remounts the screen.
    const { key, ...props } = { ...params, ...route.params };
    const content = <Component title={title} {...props} />;
    return (
      <SceneContext value={frameSettings}>
        <DoubleTapGuard>
          {/* The key remounts the screen for another record, so that no input is carried over. */}
          <SceneErrorBoundary key={[key, ...idsIn(props)].join(' ')}>
            {resetsOnLeave ? <ResetOnLeave scene={scene.key}>{content}</ResetOnLeave> : content}
          </SceneErrorBoundary>
        </DoubleTapGuard>
      </SceneContext>
    );
  };
  SceneScreen.displayName = `Scene(${scene.key})`;
  return SceneScreen;
};
