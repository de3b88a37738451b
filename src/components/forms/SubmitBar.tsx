import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get, type TextKey } from '@/i18n';
import { QuietButton, StrongButton } from '../basics/actionButtons';
import { centeredContent } from '../basics/centeredContent';
import { useToastsAbove } from '../overlays/ToastHost';

type Props = {
  children: ReactNode;
};

export const SubmitBar = ({ children }: Props) => (
  <View style={styles.bar}>
    <View onLayout={useToastsAbove()} style={styles.buttons}>
      {children}
    </View>
  </View>
);

type FormButtonsProps = {
  title: TextKey;
  cancelTitle?: TextKey;
  onPress: () => void;
  onCancel?: () => void;
  disabled?: boolean;
  isReady?: boolean;
};

/**
 * While `isReady` is false, the submit button is grey but can be pressed: the form then marks its
 * missing fields.
 */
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
  buttons: { ...centeredContent, paddingHorizontal: 16, gap: 8 },
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
});
