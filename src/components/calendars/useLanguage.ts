import { useSelector } from 'react-redux';
import type { RootState } from '@/store';

/** The user's language, by the code under which dates know it. */
export const useLanguage = () =>
  useSelector((state: RootState) => state.user.language.split('-')[0]);
