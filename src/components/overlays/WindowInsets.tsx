import { createContext, use, type ReactNode } from 'react';
import { useSafeAreaInsets, type EdgeInsets } from 'react-native-safe-area-context';

const Context = createContext<EdgeInsets>({ top: 0, bottom: 0, left: 0, right: 0 });

/** Stands around the app, for what is opened from a frame but lies over the whole window. */
export const WindowInsets = ({ children }: { children: ReactNode }) => (
  <Context value={useSafeAreaInsets()}>{children}</Context>
);

/** What the device covers of the window. A frame above the tab bar has nothing covered at its bottom. */
export const useWindowInsets = () => use(Context);
