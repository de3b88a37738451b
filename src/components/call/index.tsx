import { createContext, use, useEffect, useMemo, useState, type ReactNode } from 'react';
import { useSelector } from 'react-redux';
import { AppStore, type RootState } from '@/core/appStore';
import { languageLine as languageLineModule } from '@/store/languageLine';
import { askCallPermission } from '@/store/languageLine/overlay';
import { FullScreenCall, MinimizedBar } from './overlayViews';

/**
 * The overlay of an immediate phone booking: the search for an interpreter, then the call. It is
 * shown on every screen.
 */
export const LanguageLineCallOverlay = () => {
  const mode = useCallOverlayMode();
  useCallPermission(mode !== null);
  if (!mode) return null;
  return mode === 'bar' ? <MinimizedBar /> : <FullScreenCall />;
};

/** Whether the overlay fills the screen, is a bar at the bottom, or is closed (null). */
export const useCallOverlayMode = () =>
  useSelector(({ user, languageLine }: RootState) => {
    if (!user.userDetails || !languageLine.isOpenModal) return null;
    return languageLine.isMinimizedModal ? 'bar' : 'full';
  });

/** Minimizes the overlay to a bar, so that the customer can use the app. */
export const minimizeCall = () =>
  void AppStore.dispatch(languageLineModule.actions.setMinimized(true));

/**
 * Whether the call permission was already requested. Every open screen renders the overlay, but
 * only the first one should request it.
 */
let isPermissionRequested = false;

const useCallPermission = (isOpen: boolean) => {
  useEffect(() => {
    if (isOpen && !isPermissionRequested) void askCallPermission();
    isPermissionRequested = isOpen;
  }, [isOpen]);
};

type CallContextValue = {
  isOpen: boolean;
  isMinimized: boolean;
  openCall: () => void;
  onMinimize: () => void;
  onFullView: () => void;
  setOpen: (isOpen: boolean) => void;
  setMinimized: (isMinimized: boolean) => void;
};

const CallContext = createContext<CallContextValue | null>(null);

/**
 * Stores whether a call in the content of a screen is open or minimized, for `useCallContext`. The
 * call overlay doesn't use this: its state is in the store.
 */
export const CallProvider = ({ children }: { children: ReactNode }) => {
  const [isOpen, setOpen] = useState(true);
  const [isMinimized, setMinimized] = useState(false);
  const value = useMemo(
    () => ({
      isOpen,
      isMinimized,
      openCall: () => setOpen(true),
      onMinimize: () => setMinimized(true),
      onFullView: () => setMinimized(false),
      setOpen,
      setMinimized,
    }),
    [isOpen, isMinimized],
  );
  return <CallContext value={value}>{children}</CallContext>;
};

export const useCallContext = () => {
  const call = use(CallContext);
  if (!call) throw new Error('useCallContext must be used within a CallProvider');
  return call;
};
