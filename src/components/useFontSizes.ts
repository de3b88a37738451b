import { useSelector } from 'react-redux';
import { fontSizes } from '@/core/sharedHelpers/themeLookups';

/** The six text sizes of the user's size class; whoever uses them is drawn anew when it changes. */
export const useFontSizes = () => {
  useSelector((state: { app: { fontClass?: number } }) => state.app.fontClass);
  return fontSizes();
};
