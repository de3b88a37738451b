import type { Id } from '@/core/http/endpoints';
import { useStore } from '@/store/kit/useStore';

/** The language of a booking, as soon as the languages are there. */
export const useLanguage = (id: Id | null) =>
  useStore(({ languages }) =>
    languages.allLanguages.find((each) => String(each.id) === String(id)),
  );
