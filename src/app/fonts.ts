import FontAwesome5 from '@expo/vector-icons/FontAwesome5';
import Ionicons from '@expo/vector-icons/Ionicons';
import MaterialIcons from '@expo/vector-icons/MaterialIcons';
import { loadAsync } from 'expo-font';
import { fonts } from '@/components/fonts';

export const loadFonts = () =>
  loadAsync({ ...fonts, ...FontAwesome5.font, ...MaterialIcons.font, ...Ionicons.font });
