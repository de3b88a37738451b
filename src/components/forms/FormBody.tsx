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
  /** The scroll view around the fields. */
  ref?: Ref<ScrollViewInstance>;
  /** Shown above the fields. */
  tabs?: ReactNode;
  /** Shown in a bar below the fields, such as "Save" and "Cancel". */
  buttons?: ReactNode;
  /** The style of the container of the fields. */
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
};

/**
 * The fields of a form, which scroll between its tabs and its buttons. On short screens, such as a
 * phone in landscape, the tabs and buttons scroll as well, to leave enough room for the fields.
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

// Lets the content fill the screen, so that a short text can be centred.
const styles = StyleSheet.create({ whole: { flexGrow: 1 } });
