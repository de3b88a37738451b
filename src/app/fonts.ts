import { loadAsync } from 'expo-font';
import { fonts } from '@/components/basics/fonts';
import * as sets from '@/components/basics/iconSets';

export const loadFonts = () =>
  loadAsync({
    ...fonts,
    ...Object.fromEntries(Object.values(sets).map(({ font, file }) => [font, file])),
  });
