import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { theme } from '@/core/theme';
import { column } from './column';
import { PressSurface } from './PressSurface';

type Props = {
  isComplete?: boolean;
  /** Answers a press on a button that waits for something: says what for. */
  sayMissing?: () => void;
  children: ReactNode;
};

/** What a form is for; it stays under the thumb, however long the form. */
export const SubmitBar = ({ isComplete = true, sayMissing, children }: Props) => (
  <PressSurface onPress={isComplete ? undefined : sayMissing} style={styles.bar}>
    <View style={styles.buttons}>
      {children}
      {/* Browsers keep a press on a disabled button from what lies around it. */}
      {!isComplete && <View style={StyleSheet.absoluteFill} />}
    </View>
  </PressSurface>
);

const styles = StyleSheet.create({
  bar: {
    paddingVertical: 10,
    borderTopWidth: 1,
    borderTopColor: theme.borderColors.light,
    backgroundColor: theme.colors.white,
  },
  // In line with the cards of a page.
  buttons: { ...column, paddingHorizontal: 16, gap: 8 },
});
