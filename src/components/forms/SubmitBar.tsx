import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get, type TextKey } from '@/i18n';
import { QuietButton, StrongButton } from '../basics/Button';
import { centeredContent } from '../basics/centeredContent';
import { useToastsAbove } from '../overlays/ToastHost';

type Props = {
  children: ReactNode;
};

/**
 * The bar with the buttons of a form, fixed at the bottom of the screen. The one that sends it
 * isn't `isReady` while something is missing, and says what when it is pressed.
 */
export const SubmitBar = ({ children }: Props) => (
  <View style={styles.bar}>
    <View onLayout={useToastsAbove()} style={styles.buttons}>
      {children}
    </View>
  </View>
);

type FormButtonsProps = {
  /** Keys of their texts. */
  title: TextKey;
  cancelTitle?: TextKey;
  onPress: () => void;
  onCancel?: () => void;
  disabled?: boolean;
  isReady?: boolean;
};

/** The button that sends a form, beside "Cancel". */
export const FormButtons = ({
  title,
  cancelTitle = 'CANCEL',
  onPress,
  onCancel = Router.pop,
  disabled,
  isReady,
}: FormButtonsProps) => (
  <View style={styles.row}>
    <QuietButton block noMargin title={get(cancelTitle)} onPress={onCancel} />
    <StrongButton
      block
      noMargin
      title={get(title)}
      disabled={disabled}
      isReady={isReady}
      onPress={onPress}
    />
  </View>
);

const styles = StyleSheet.create({
  bar: {
    paddingVertical: 10,
    borderTopWidth: 1,
    borderTopColor: theme.borderColors.light,
    backgroundColor: theme.colors.white,
  },
  // In line with the cards of a page.
  buttons: { ...centeredContent, paddingHorizontal: 16, gap: 8 },
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
});
