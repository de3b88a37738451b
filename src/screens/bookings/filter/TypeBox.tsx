import { StyleSheet } from 'react-native';
import { Icon, PressArea, Text, useLargeText } from '@/components';
import { theme } from '@/core/theme';

type Props = { title: string; isChosen: boolean; onPress: () => void };

/** Two stand side by side, but for the largest letters. */
export const TypeBox = ({ title, isChosen, onPress }: Props) => (
  <PressArea
    role="checkbox"
    aria-checked={isChosen}
    onPress={onPress}
    style={[styles.box, isChosen && styles.chosen, useLargeText() && styles.alone]}
  >
    {isChosen && <Icon name="checkmark-sharp" size={18} color={theme.colors.primary} />}
    <Text style={[styles.title, isChosen && styles.strong]}>{title}</Text>
  </PressArea>
);

const { colors, fonts } = theme;

const styles = StyleSheet.create({
  box: {
    flexBasis: '45%',
    flexGrow: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    minHeight: 52,
    padding: 10,
    gap: 6,
    borderWidth: 1.5,
    borderColor: 'transparent',
    borderRadius: 10,
    backgroundColor: colors.lightPrimary,
  },
  chosen: { borderColor: colors.primary, backgroundColor: colors.white },
  alone: { flexBasis: '100%' },
  title: { flexShrink: 1, color: colors.dusky, textAlign: 'center' },
  strong: { color: colors.primary, fontFamily: fonts.bold },
});
