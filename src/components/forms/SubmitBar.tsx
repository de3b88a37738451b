import type { ReactNode } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { Button, QuietButton } from '../basics/Button';
import { column } from '../basics/column';
import { PressSurface } from '../basics/PressArea';
import { useToastsAbove } from '../overlays/ToastHost';

type Props = {
  isComplete?: boolean;
  /** Called when the disabled buttons are pressed, to say what is missing. */
  sayMissing?: () => void;
  /** For a button that stands among other things, rather than in a bar. */
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
};

/** The bar with the buttons of a form, fixed at the bottom of the screen. */
export const SubmitBar = ({ isComplete = true, sayMissing, style, children }: Props) => {
  const measure = useToastsAbove();
  return (
    <PressSurface onPress={isComplete ? undefined : sayMissing} style={[styles.bar, style]}>
      <View onLayout={style ? undefined : measure} style={styles.buttons}>
        {children}
        {/* Browsers keep a press on a disabled button from what lies around it. */}
        {!isComplete && <View style={StyleSheet.absoluteFill} />}
      </View>
    </PressSurface>
  );
};

type FormButtonsProps = {
  /** Keys of their texts. */
  title: string;
  cancelTitle?: string;
  onPress: () => void;
  onCancel?: () => void;
  disabled?: boolean;
  isWaiting?: boolean;
};

/** The button that sends a form, beside "Cancel". */
export const FormButtons = ({
  title,
  cancelTitle = 'CANCEL',
  onPress,
  onCancel = Router.pop,
  disabled,
  isWaiting,
}: FormButtonsProps) => (
  <View style={styles.row}>
    <QuietButton block noMargin title={get(cancelTitle)} onPress={onCancel} />
    <Button
      block
      noMargin
      round
      size="large"
      textColor="light"
      title={get(title)}
      disabled={disabled}
      isWaiting={isWaiting}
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
  buttons: { ...column, paddingHorizontal: 16, gap: 8 },
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
});
