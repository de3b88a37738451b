import type { ReactNode, Ref } from 'react';
import {
  StyleSheet,
  View,
  type ScrollViewInstance,
  type StyleProp,
  type ViewStyle,
} from 'react-native';
import { useIsShortScreen } from '../basics/Text';
import { FormScrollView } from './FormScrollView';
import { SubmitBar } from './SubmitBar';

type Props = {
  ref?: Ref<ScrollViewInstance>;
  tabs?: ReactNode;
  buttons?: ReactNode;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
};

/**
 * Fields that scroll between fixed tabs and buttons. On short screens, such as a phone in
 * landscape, everything scrolls, to leave enough room for the fields.
 */
export const FormBody = ({ ref, tabs, buttons, style, children }: Props) => {
  const isLow = useIsShortScreen();
  const bar = !!buttons && <SubmitBar>{buttons}</SubmitBar>;
  return (
    <>
      {!isLow && tabs}
      <FormScrollView ref={ref} contentContainerStyle={styles.whole}>
        {isLow && tabs}
        <View style={style}>{children}</View>
        {isLow && bar}
      </FormScrollView>
      {!isLow && bar}
    </>
  );
};

// Let the content fill the screen, so that a short text can be centred.
const styles = StyleSheet.create({ whole: { flexGrow: 1 } });
