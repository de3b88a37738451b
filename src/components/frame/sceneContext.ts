import { createContext } from 'react';

/** What the scene table says of the frame in which a scene's screen stands. */
export const SceneContext = createContext<{
  title?: string;
  mainScene?: boolean;
  onMenu?: boolean;
}>({});
