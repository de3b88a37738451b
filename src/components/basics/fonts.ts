import { NunitoSans_300Light } from '@expo-google-fonts/nunito-sans/300Light';
import { NunitoSans_400Regular } from '@expo-google-fonts/nunito-sans/400Regular';
import { NunitoSans_600SemiBold } from '@expo-google-fonts/nunito-sans/600SemiBold';
import { NunitoSans_700Bold } from '@expo-google-fonts/nunito-sans/700Bold';
import { theme } from '@/core/theme';

/** The font files of the theme. Load them before the first text is rendered. */
export const fonts = {
  [theme.fonts.light]: NunitoSans_300Light,
  [theme.fonts.regular]: NunitoSans_400Regular,
  [theme.fonts.medium]: NunitoSans_600SemiBold,
  [theme.fonts.bold]: NunitoSans_700Bold,
};
