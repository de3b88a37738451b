import { AppStore } from '@/core/appStore';

/** The back-end's code for the user's language, which calls Swedish "se". */
export const locale = () => {
  const { language } = AppStore.getState().user;
  return language === 'sv' ? 'se' : language;
};
