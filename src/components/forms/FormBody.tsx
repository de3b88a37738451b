import type { ReactNode, Ref } from 'react';
import {
  ScrollView,
  StyleSheet,
  View,
  type ScrollViewInstance,
  type StyleProp,
  type ViewStyle,
} from 'react-native';
import { useIsShortScreen } from '../basics/Text';
import { SubmitBar } from './SubmitBar';

type Props = {
  /** Scrolls it. */
  ref?: Ref<ScrollViewInstance>;
  /** Stand above the fields. */
  tabs?: ReactNode;
  /** Stand in the bar under them: what the form is for, and the way out. */
  buttons?: ReactNode;
  /** Of what the fields stand in. */
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
};

/**
 * The fields of a form, which scroll between its tabs and its buttons. On a low screen, such as that of a
 * phone on its side, those would leave them no room, and scroll with them.
 */
export const FormBody = ({ ref, tabs, buttons, style, children }: Props) => {
  const isLow = useIsShortScreen();
  const bar = !!buttons && <SubmitBar>{buttons}</SubmitBar>;
  return (
    <>
      {!isLow && tabs}
      <ScrollView
        ref={ref}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.whole}
      >
        {isLow && tabs}
        <View style={style}>{children}</View>
        {isLow && bar}
      </ScrollView>
      {!isLow && bar}
    </>
  );
};

// A few words stand in the middle of it.
const styles = StyleSheet.create({ whole: { flexGrow: 1 } });
