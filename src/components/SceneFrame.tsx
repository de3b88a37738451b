import { useContext, type ComponentProps } from 'react';
import { DashboardContainer } from './DashboardContainer';
import { SceneContext } from './sceneContext';

/**
 * The frame of a screen, with the title, the menu and the way back that its scene names. What a screen
 * says itself comes first.
 */
export const SceneFrame = (props: ComponentProps<typeof DashboardContainer>) => (
  <DashboardContainer showHeaderBar {...useContext(SceneContext)} {...props} />
);
