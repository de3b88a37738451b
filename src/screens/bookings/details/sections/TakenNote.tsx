import { View } from 'react-native';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { cardStyles } from '../../card/cardStyles';
import { Note } from '../../card/Note';

/** Tells an interpreter who was looking at an offer that somebody else was faster. */
export const TakenNote = () => (
  <View style={cardStyles.card}>
    <Note isBold text={get('BOOKING_TAKEN')} color={theme.colors.dark} />
  </View>
);
