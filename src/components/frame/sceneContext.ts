import { createContext } from 'react';

/** The frame settings of a scene from the scene table. */
export const SceneContext = createContext<{
  title?: string;
  mainScene?: boolean;
  onMenu?: boolean;
}>({});
