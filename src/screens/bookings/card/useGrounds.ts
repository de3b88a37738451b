import { shallowEqual, useSelector } from 'react-redux';
import type { RootState } from '@/store';

/**
 * Cards look up texts, languages and rules while they draw. Whoever uses this is drawn anew when what
 * those stand on changes, and for nothing else in the store.
 */
export const useGrounds = () =>
  useSelector(
    ({ user, languages }: RootState) => ({
      language: user.language,
      isCustomer: user.isCustomer,
      isTranslator: user.isTranslator,
      userId: user.userDetails?.id,
      employment: user.userEmploymentStatus,
      allLanguages: languages.allLanguages,
    }),
    shallowEqual,
  );
