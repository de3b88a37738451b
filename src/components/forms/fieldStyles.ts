import { StyleSheet } from 'react-native';
import { theme } from '@/core/theme';

const { colors, fonts } = theme;

/** The horizontal padding of the text, the same as in `AutocompleteTags`. */
const SIDE_PADDING = 15;

const frame = {
  minHeight: 50,
  borderWidth: 1,
  borderColor: colors.gray,
  borderRadius: 10,
  backgroundColor: colors.white,
} as const;

export const fieldStyles = StyleSheet.create({
  box: { ...frame, color: colors.dusky },
  pickerBox: {
    ...frame,
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: SIDE_PADDING,
    paddingVertical: 8,
    gap: 10,
  },
  /** Add this to `box` around a control that has its own height. */
  around: { justifyContent: 'center', marginBottom: 0, paddingVertical: 2 },
  text: { paddingHorizontal: SIDE_PADDING },
  value: { flex: 1, color: colors.dusky, fontFamily: fonts.bold },
  hint: { color: colors.darkGray },
  wrong: { borderColor: colors.red },
  /** The focus ring of a box whose input has no border. */
  focused: {
    borderColor: colors.primary,
    outlineStyle: 'solid',
    outlineWidth: 1,
    outlineColor: colors.primary,
  },
});
