import { createContext } from 'react';

/** The settings of the current scene in `scenes.tsx`, for its `SceneFrame`. */
export const SceneContext = createContext<{
  title?: string;
  mainScene?: boolean;
  onMenu?: boolean;
}>({});
