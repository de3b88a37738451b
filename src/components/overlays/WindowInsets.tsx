import { createContext, use, type ReactNode } from 'react';
import { useSafeAreaInsets, type EdgeInsets } from 'react-native-safe-area-context';

const Context = createContext<EdgeInsets>({ top: 0, bottom: 0, left: 0, right: 0 });

/** Provides the safe area of the whole window to overlays that are opened inside a `FrameArea`. */
export const WindowInsets = ({ children }: { children: ReactNode }) => (
  <Context value={useSafeAreaInsets()}>{children}</Context>
);

/**
 * The safe area of the whole window. Inside a `FrameArea`, `useSafeAreaInsets` returns smaller
 * insets, such as a bottom inset of 0 above the tab bar.
 */
export const useWindowInsets = () => use(Context);
