import { createContext, use, useEffect, useMemo, useState, type ReactNode } from 'react';
import { useSelector } from 'react-redux';
import { AppStore, type RootState } from '@/core/appStore';
import { languageLine as languageLineModule } from '@/store/languageLine';
import { askCallPermission } from '@/store/languageLine/waiting';
import { FullScreenCall, MinimizedBar } from './overlayViews';

/** An immediate phone booking on the way to its interpreter, over whatever screen is open. */
export const LanguageLineCallOverlay = () => {
  const mode = useCallOverlayMode();
  useCallPermission(mode !== null);
  if (!mode) return null;
  return mode === 'bar' ? <MinimizedBar /> : <FullScreenCall />;
};

/** How the overlay is to be seen: over the whole frame, as a bar at its bottom, or not at all. */
export const useCallOverlayMode = () =>
  useSelector(({ user, languageLine }: RootState) => {
    if (!user.userDetails || !languageLine.isOpenModal) return null;
    return languageLine.isMinimizedModal ? 'bar' : 'full';
  });

/** Gives the app back to the customer; the booking goes on at the bottom of the frame. */
export const minimizeCall = () =>
  void AppStore.dispatch(languageLineModule.actions.setMinimized(true));

/** Every frame of the app draws the overlay, but each time it opens the user is asked only once. */
let isAsked = false;

const useCallPermission = (isOpen: boolean) => {
  useEffect(() => {
    if (isOpen && !isAsked) void askCallPermission();
    isAsked = isOpen;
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

/** Lets the content of a frame keep a call view of its own, apart from the language line's. */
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
