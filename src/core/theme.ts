/*
 * Holds the app's colours, fonts and font sizes, and resolves names or user settings to values
 * from them. Colour lookups share one function that falls back to a default entry of the same
 * table. Font sizes start from the row for the text size in the store and are then scaled for the
 * screen. The store is read at each call, so results follow a changed setting only when the
 * function is called again.
 */
import { setAlertTextScale } from '@/platform/alert';
import { AppStore } from './appStore';
import { Config } from './config';
import { FontClass } from './constants/app';
import { responsiveFontSize } from './scaling';

/**
 * The brand colours are read from `Config` once, when this module loads. Later changes to `Config`
 * don't reach the theme.
 */
const colors = {
  primary: Config.THEME_PRIMARY_COLOR!,
  secondary: Config.THEME_SECONDARY_COLOR!,
  lightPrimary: Config.THEME_LIGHT_PRIMARY_COLOR!,
  lightBlue: '#F5F7FA',
  lightGrey: '#F5F6FA',
  grey: '#E4E7ED',
  litestGrey: '#E1E1E1',
  ash: '#555555',
  cobalt: '#337AB7',
  dusky: '#333333',
  dusty: '#F6F7FB',
  sky: '#347AB7',
  iron: '#AAB1C1',
  red: '#D8534E',
  black: '#000000',
  bluishGray: '#E3E7ED',
  danger: '#f73b68',
  warning: '#FFDB56',
  light: '#f0f3f7',
  dark: '#054266',
  dark2: '#3c968b',
  blue: '#d5e2f5',
  darkBlue: '#032d45',
  hyperlink: '#0000FF',
  gray: '#b0bdcf',
  darkGray: '#545454',
  lightGray: '#f5f5f5',
  gold: '#D7BA17',
  yellow: '#fcec0b',
  green: '#91dc5a',
  starRed: '#FF4071',
  white: '#ffffff',
  transparent: 'transparent',
};

const textColors = {
  primary: Config.THEME_PRIMARY_COLOR!,
  light: '#ffffff',
  dark: '#707070',
  gray: '#8e9aa6',
  danger: '#A52A2E',
  bluishGray: '#E3E7ED',
  red: '#D9534F',
};

const borderColors = {
  white: '#fff',
  light: '#eaeaea',
  medium: '#e8e8e8',
  dark: '#b0b5bf',
};

const top = Config.THEME_LINEAR_TOP_COLOR!;
const middle = Config.THEME_LINEAR_MIDDLE_COLOR!;
const bottom = Config.THEME_LINEAR_BOTTOM_COLOR!;

export const theme = {
  colors,
  textColor: textColors,
  borderColors,
  backgroundLinearColors: [top, middle, bottom] as const,
  backgroundLinearTwoColors: [top, bottom] as const,
  fonts: {
    regular: 'NunitoSans-Regular',
    medium: 'NunitoSans-SemiBold',
    bold: 'NunitoSans-Bold',
    light: 'NunitoSans-Light',
  },
  fontSizes: {
    xs: { h1: 18, h2: 13, h3: 13, h4: 12, h5: 10, h6: 9 },
    s: { h1: 20, h2: 15, h3: 15, h4: 12.5, h5: 10.5, h6: 9.5 },
    m: { h1: 22, h2: 17, h3: 17, h4: 13, h5: 11, h6: 10 },
    l: { h1: 28, h2: 20, h3: 20, h4: 14, h5: 13, h6: 11 },
    xl: { h1: 31, h2: 25, h3: 21, h4: 17, h5: 15, h6: 13 },
  },
};

export type HeadingTag = 'h1' | 'h2' | 'h3' | 'h4' | 'h5' | 'h6';

/** Returns the colour with this name. For unknown names, such as "#fff", returns `fallback`. */
export const colorIn = <Table extends Record<string, string>>(
  table: Table,
  name: string | undefined | null,
  fallback: keyof Table,
): string => (name && Object.hasOwn(table, name) ? table[name] : table[fallback]);

// Unknown names get a default colour, because some of them come from the server.
export const color = (name?: string | null) => colorIn(theme.colors, name, 'primary');
/**
 * The fallback is a key of the table at hand: `dark` is #707070 here, but #054266 in `colors`.
 */
export const textColor = (name?: string | null) => colorIn(theme.textColor, name, 'dark');
export const borderColor = (name?: string | null) => colorIn(theme.borderColors, name, 'light');

/**
 * The order of these keys matters: `fontClass` in the store is a position in this list, counted
 * from 1.
 */
const classNames = Object.keys(FontClass) as (keyof typeof FontClass)[];

/**
 * A `fontClass` of 1 picks the first name. 0 gives index -1 and a missing value gives NaN: neither
 * finds a name, so the medium sizes apply.
 */
const chosenSizes = () =>
  theme.fontSizes[classNames[Number(AppStore.getState().app.fontClass) - 1] ?? 'm'];

// Alerts scale relative to the medium size: the `xl` row gives 17 / 13, about 1.31, and `m` gives
// 1. Passing a function delays reading the store until the scale is needed.
setAlertTextScale(() => chosenSizes().h4 / theme.fontSizes.m.h4);

/** Font sizes for the text size that the user has chosen, scaled to the screen. */
export const fontSizes = (): Record<HeadingTag, number> => {
  const sizes = chosenSizes();
  return {
    h1: responsiveFontSize(sizes.h1),
    h2: responsiveFontSize(sizes.h2),
    h3: responsiveFontSize(sizes.h3),
    h4: responsiveFontSize(sizes.h4),
    h5: responsiveFontSize(sizes.h5),
    h6: responsiveFontSize(sizes.h6),
  };
};

/**
 * Uses only the `sizeFactor` of the store: the chosen text size has no influence here.
 */
export const scaledFontSize = (size: number) => size * AppStore.getState().app.sizeFactor;
