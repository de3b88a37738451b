import {
  BaseNavigationContainer,
  type NavigationContainerRefWithCurrent,
  type ParamListBase,
} from '@react-navigation/native';
import { useEffect, type ComponentProps } from 'react';
import { useSelector } from 'react-redux';
import type { RootState } from '@/core/appStore';
import { onBackKey, pushHistoryEntry } from '@/platform/backKey.web';

/** The browser's language tags, where they differ from the app's codes. */
const tags: Record<string, string> = { nor: 'no', ger: 'de' };

/** Sets the language of the page, for screen readers and the browser's translation. */
function usePageLanguage() {
  const language = useSelector((root: RootState) => root.user.language);
  useEffect(() => {
    document.documentElement.lang = tags[language] ?? language;
  }, [language]);
}

/**
 * Replaces React Navigation's container by one without support for links, themes and page titles.
 * Also handles the browser's back button on screens without a `SceneFrame`.
 */
export function NavigationContainer({
  ref,
  onStateChange,
  ...props
}: ComponentProps<typeof BaseNavigationContainer> & {
  ref: NavigationContainerRefWithCurrent<ParamListBase>;
}) {
  usePageLanguage();
  useEffect(
    () =>
      onBackKey(() => {
        if (ref.canGoBack()) ref.goBack();
        return true;
      }),
    [ref],
  );
  return (
    <BaseNavigationContainer
      {...props}
      ref={ref}
      onStateChange={(state) => {
        pushHistoryEntry();
        onStateChange?.(state);
      }}
    />
  );
}
