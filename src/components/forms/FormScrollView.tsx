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

/** A scroll view for text fields. The iOS version also scrolls to multiline fields. */
export const FormScrollView = (props: FormScrollViewProps) => (
  <ScrollView keyboardShouldPersistTaps="handled" {...props} />
);

const nothing = (_field: RefObject<HostInstance | null> | undefined) => {};

/** Call it with a multiline field when that gets the focus, and without one when it loses it. */
export const useShowAboveKeyboard = () => nothing;
