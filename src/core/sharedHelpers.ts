import { AppStore } from './appStore';
import { FontClass } from './constants';
import { responsiveFontSize } from './scaling';
import { theme, type HeadingTag } from './theme';

const lookUp = (table: Record<string, string>, name: string | undefined, standard: string) =>
  name && Object.hasOwn(table, name) ? table[name] : standard;

/** The theme's colour of that name; the primary one for a name that it doesn't know. */
export const color = (name?: string) => lookUp(theme.colors, name, theme.colors.primary);

export const textColor = (name?: string) => lookUp(theme.textColor, name, theme.textColor.dark);

export const borderColor = (name?: string) =>
  lookUp(theme.borderColors, name, theme.borderColors.light);

/** The text sizes of the user's size class on this screen. */
export const fontSizes = (): Record<HeadingTag, number> => {
  const { app }: { app: { fontClass?: number } } = AppStore.getState();
  const fontClass = app.fontClass || FontClass.m;
  const names = Object.keys(FontClass) as (keyof typeof FontClass)[];
  const sizes = theme.fontSizes[names[fontClass - 1]];
  return Object.fromEntries(
    Object.entries(sizes).map(([tag, size]) => [tag, responsiveFontSize(size)]),
  ) as Record<HeadingTag, number>;
};
