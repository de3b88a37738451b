import Ionicons from '@expo/vector-icons/Ionicons';
import { loadAsync } from 'expo-font';
import { fonts } from '@/components/basics/fonts';

/** Those of the first screen; the others come with the rest of the app. */
export const loadFonts = () => loadAsync({ ...fonts, ...Ionicons.font });
