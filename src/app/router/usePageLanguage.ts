import { useEffect } from 'react';
import { useSelector } from 'react-redux';
import type { RootState } from '@/store';

/** The app's own codes, as browsers know them. */
const tags: Record<string, string> = { nor: 'no', ger: 'de' };

/** Screen readers take their voice from the language of the page, and browsers what they offer to translate. */
export function usePageLanguage() {
  const language = useSelector((root: RootState) => root.user.language);
  useEffect(() => {
    document.documentElement.lang = tags[language] ?? language;
  }, [language]);
}
