import { loadAsync } from 'expo-font';
import { fonts } from '@/components/basics/fonts';
import * as iconSets from '@/components/basics/iconSets';

export const loadFonts = () =>
  loadAsync({
    ...fonts,
    ...Object.fromEntries(Object.values(iconSets).map(({ font, file }) => [font, file])),
  });
