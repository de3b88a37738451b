import { createContext } from 'react';

/** The settings for `SceneFrame` from the scene table. */
export const SceneContext = createContext<{
  title?: string;
  mainScene?: boolean;
  onMenu?: boolean;
}>({});
