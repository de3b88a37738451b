import FontAwesome5 from '@expo/vector-icons/FontAwesome5';
import MaterialIcons from '@expo/vector-icons/MaterialIcons';

/** The fonts of the icons that the first screen has none of. */
export const icons = { ...FontAwesome5.font, ...MaterialIcons.font };
