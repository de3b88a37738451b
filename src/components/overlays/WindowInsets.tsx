import { createContext, use, type ReactNode } from 'react';
import { useSafeAreaInsets, type EdgeInsets } from 'react-native-safe-area-context';

const Context = createContext<EdgeInsets>({ top: 0, bottom: 0, left: 0, right: 0 });

/** Provides the safe area of the window, for overlays that are opened from a frame. */
export const WindowInsets = ({ children }: { children: ReactNode }) => (
  <Context value={useSafeAreaInsets()}>{children}</Context>
);

/** The safe area of the whole window. In a frame above the tab bar, the bottom inset would be 0. */
export const useWindowInsets = () => use(Context);
