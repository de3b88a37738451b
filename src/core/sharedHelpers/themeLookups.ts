/*
 * Looks up colours and text sizes in the theme. An unknown name or size class gets a default
 * entry, and sizes follow the settings in the store at the time of the call.
 */
import { AppStore } from '../appStore';
import { FontClass } from '../constants/app';
import { responsiveFontSize } from '../scaling';
import { theme, type HeadingTag } from '../theme';

/**
 * Checks own keys only: a name such as 'toString' would otherwise return a function inherited from
 * Object.
 */
const entryOf = <Table extends Record<string, string>>(
  table: Table,
  name: string | undefined | null,
  fallback: keyof Table,
): string => (name && Object.hasOwn(table, name) ? table[name] : table[fallback]);

// A usable colour for any name, a misspelt one included.
export const color = (name?: string | null) => entryOf(theme.colors, name, 'primary');
export const textColor = (name?: string | null) => entryOf(theme.textColor, name, 'dark');
export const borderColor = (name?: string | null) => entryOf(theme.borderColors, name, 'light');

const classNames = Object.keys(FontClass) as (keyof typeof FontClass)[];

/** The text sizes of the user's size class, for this screen. */
export const fontSizes = (): Record<HeadingTag, number> => {
  const { fontClass } = AppStore.getState().app;
  // Classes count from 1 in the key order of `FontClass`; 0, a missing value or a number past the
  // end gives 'm'.
  const sizes = theme.fontSizes[classNames[Number(fontClass) - 1] ?? 'm'];
  return {
    h1: responsiveFontSize(sizes.h1),
    h2: responsiveFontSize(sizes.h2),
    h3: responsiveFontSize(sizes.h3),
    h4: responsiveFontSize(sizes.h4),
    h5: responsiveFontSize(sizes.h5),
    h6: responsiveFontSize(sizes.h6),
  };
};

export const scaledFontSize = (size: number) => size * AppStore.getState().app.sizeFactor;
