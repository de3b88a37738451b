import Ionicons from '@expo/vector-icons/Ionicons';
import { loadAsync } from 'expo-font';
import { fonts } from '@/components/basics/fonts';
import { icons } from './icons';

export const loadFonts = () => loadAsync({ ...fonts, ...Ionicons.font, ...icons });
