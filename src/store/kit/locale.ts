import { AppStore } from '@/core/appStore';

/** The back-end's code for the user's language, which calls Swedish "se". */
export const locale = (): string => {
  const { language } = AppStore.getState().user;
  return language === 'sv' ? 'se' : language;
};
