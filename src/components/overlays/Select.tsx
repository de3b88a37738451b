import type { ReactNode } from 'react';
import {
  StyleSheet,
  View,
  type ModalProps,
  type StyleProp,
  type TextStyle,
  type ViewStyle,
} from 'react-native';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { PressArea } from '../basics/PressArea';
import { Text } from '../basics/Text';
import { Overlay } from './Overlay';

type Props = {
  titleText: string;
  /** The dialog never hides itself: the parent has to do so in each callback. */
  visible: boolean;
  cancelText?: string;
  confirmText?: string;
  callbackCancel?: () => void;
  callbackConfirm?: () => void;
  onBack?: () => void;
  animationType?: ModalProps['animationType'];
  children?: ReactNode;
  selectContainerStyle?: StyleProp<ViewStyle>;
  headerContainerStyle?: StyleProp<ViewStyle>;
  headerTitleStyle?: StyleProp<TextStyle>;
  contentContainerStyle?: StyleProp<ViewStyle>;
  cancelTitleStyle?: StyleProp<TextStyle>;
  confirmTitleStyle?: StyleProp<TextStyle>;
};

export const Select = ({
  titleText,
  visible,
  cancelText = 'Cancel',
  confirmText = 'OK',
  callbackCancel,
  callbackConfirm,
  onBack,
  animationType,
  children,
  selectContainerStyle,
  headerContainerStyle,
  headerTitleStyle,
  contentContainerStyle,
  cancelTitleStyle,
  confirmTitleStyle,
}: Props) => (
  <Overlay
    visible={visible}
    label={titleText}
    animationType={animationType}
    onEscape={callbackCancel}
    onBack={onBack}
  >
    <View style={styles.screen}>
      <View style={[styles.dialog, selectContainerStyle]}>
        <View style={[styles.header, headerContainerStyle]}>
          <Text
            role="heading"
            style={[styles.title, headerTitleStyle]}
          >{` ${titleText ?? ''} `}</Text>
        </View>
        <View style={[styles.content, contentContainerStyle]}>{children}</View>
        <View style={styles.footer}>
          <PressArea onPress={callbackCancel} style={[styles.button, styles.left]}>
            <Text style={[styles.buttonText, cancelTitleStyle]}>{cancelText}</Text>
          </PressArea>
          <PressArea onPress={callbackConfirm} style={styles.button}>
            <Text style={[styles.buttonText, confirmTitleStyle]}>{confirmText}</Text>
          </PressArea>
        </View>
      </View>
    </View>
  </Overlay>
);

const line = theme.colors.lightGray;

const styles = StyleSheet.create({
  screen: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0, 0, 0, 0.6)',
  },
  dialog: { justifyContent: 'center', maxWidth: '95%', maxHeight: '95%' },
  // Minimum heights, so that large text isn't cut off.
  header: {
    minHeight: moderateScale(50),
    alignItems: 'center',
    justifyContent: 'center',
    padding: 5,
    backgroundColor: theme.colors.white,
    borderWidth: 1,
    borderColor: 'transparent',
    borderBottomColor: line,
    borderTopLeftRadius: 5,
    borderTopRightRadius: 5,
  },
  title: { fontFamily: theme.fonts.bold, textAlign: 'center' },
  content: {
    flexShrink: 1,
    alignItems: 'flex-start',
    justifyContent: 'center',
    padding: moderateScale(10),
    backgroundColor: theme.colors.white,
  },
  footer: {
    flexDirection: 'row',
    minHeight: moderateScale(50),
    backgroundColor: theme.colors.white,
    borderWidth: 1,
    borderColor: line,
    borderBottomLeftRadius: 5,
    borderBottomRightRadius: 5,
  },
  button: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: 5 },
  left: { borderRightWidth: 1, borderRightColor: line },
  buttonText: { textAlign: 'center', fontFamily: theme.fonts.regular },
});
