import { useSelector } from 'react-redux';
import { AppStore } from '@/core/appStore';
import type { RootState } from '@/store';
import { languageLine as languageLineModule } from '@/store/languageLine';

/** How the overlay is to be seen: over the whole frame, as a bar at its bottom, or not at all. */
export const useCallForm = () =>
  useSelector(({ user, languageLine }: RootState) => {
    if (!user.userDetails || !languageLine.isOpenModal) return null;
    return languageLine.isMinimizedModal ? 'bar' : 'full';
  });

/** Gives the app back to the customer; the booking goes on at the bottom of the frame. */
export const minimizeCall = () =>
  void AppStore.dispatch(languageLineModule.actions.setMinimized(true));
