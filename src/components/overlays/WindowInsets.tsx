import { createContext, use, type ReactNode } from 'react';
import { useSafeAreaInsets, type EdgeInsets } from 'react-native-safe-area-context';

const Context = createContext<EdgeInsets>({ top: 0, bottom: 0, left: 0, right: 0 });

/**
 * Provides the safe area of the whole window. Overlays that are opened from a frame need it, as the
 * frame has insets of its own.
 */
export const WindowInsets = ({ children }: { children: ReactNode }) => (
  <Context value={useSafeAreaInsets()}>{children}</Context>
);

/**
 * The safe area of the whole window. `useSafeAreaInsets` returns that of the frame, whose bottom
 * inset is 0 above the tab bar.
 */
export const useWindowInsets = () => use(Context);
