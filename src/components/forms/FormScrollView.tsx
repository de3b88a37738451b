import type { Ref, RefObject } from 'react';
import {
  ScrollView,
  type HostInstance,
  type ScrollViewInstance,
  type ScrollViewProps,
} from 'react-native';

export type FormScrollViewProps = Omit<ScrollViewProps, 'ref' | 'onScroll'> & {
  ref?: Ref<ScrollViewInstance>;
};

/**
 * A scroll view for text fields. The iOS version also scrolls to multiline fields that the keyboard
 * covers.
 */
export const FormScrollView = (props: FormScrollViewProps) => (
  <ScrollView keyboardShouldPersistTaps="handled" {...props} />
);

const nothing = (_field: RefObject<HostInstance | null> | undefined) => {};

/**
 * Returns a function that scrolls a multiline field above the keyboard, on iOS only. Call it with
 * the field when the field gets the focus, and with `undefined` when the field loses the focus.
 */
export const useShowAboveKeyboard = () => nothing;
