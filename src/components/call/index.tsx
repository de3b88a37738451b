import { useEffect } from 'react';
import { useSelector } from 'react-redux';
import { AppStore, type RootState } from '@/core/appStore';
import { languageLine as languageLineModule } from '@/store/languageLine';
import { askCallPermission } from '@/store/languageLine/overlay';
import { FullScreenCall, MinimizedBar } from './overlayViews';

export { CallProvider, useCallContext } from './CallContext';

/**
 * Shows an immediate phone booking on every screen: first the search for an interpreter, then the
 * call.
 */
export const LanguageLineCallOverlay = () => {
  const mode = useCallOverlayMode();
  useCallPermission(mode !== null);
  if (!mode) return null;
  return mode === 'bar' ? <MinimizedBar /> : <FullScreenCall />;
};

export const useCallOverlayMode = () =>
  useSelector(({ user, languageLine }: RootState) => {
    if (!user.userDetails || !languageLine.isOpenModal) return null;
    return languageLine.isMinimizedModal ? 'bar' : 'full';
  });

export const minimizeCall = () =>
  void AppStore.dispatch(languageLineModule.actions.setMinimized(true));

/**
 * Every open screen renders the overlay, but only one of them should request the call permission.
 */
let isPermissionRequested = false;

const useCallPermission = (isOpen: boolean) => {
  useEffect(() => {
    if (isOpen && !isPermissionRequested) void askCallPermission();
    isPermissionRequested = isOpen;
  }, [isOpen]);
};
