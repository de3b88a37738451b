import {
  createContext,
  use,
  useCallback,
  useEffect,
  useImperativeHandle,
  useRef,
  type RefObject,
} from 'react';
import { Keyboard, ScrollView, type HostInstance, type ScrollViewInstance } from 'react-native';
import type { FormScrollViewProps } from './FormScrollView';

type Field = RefObject<HostInstance | null>;

const Context = createContext((_field: Field | undefined) => {});

export const useShowAboveKeyboard = () => use(Context);

const MARGIN = 12;

/**
 * Scrolls to a focused multiline field if the keyboard covers it. React Native 0.88 only does so
 * for single-line fields. Remove this file after the update to 0.89, which fixes it
 * (https://github.com/facebook/react-native/pull/58436).
 */
export function FormScrollView({ ref, ...props }: FormScrollViewProps) {
  const scroller = useRef<ScrollViewInstance>(null);
  const offset = useRef(0);
  const focusedField = useRef<Field>(undefined);
  useImperativeHandle(ref, () => scroller.current!, []);

  const showField = useCallback(() => {
    focusedField.current?.current?.measureInWindow((_left, top, _width, height) =>
      scroller.current?.measureInWindow((_x, visibleTop, _visibleWidth, visibleHeight) => {
        const hidden = top + height + MARGIN - (visibleTop + visibleHeight);
        // If the whole field doesn't fit above the keyboard, show the start of the field.
        const distance = Math.min(hidden, top - MARGIN - visibleTop);
        if (distance > 0) scroller.current?.scrollTo({ y: offset.current + distance });
      }),
    );
  }, []);
  useEffect(() => {
    const subscription = Keyboard.addListener('keyboardDidShow', showField);
    return () => subscription.remove();
  }, [showField]);
  const setFocusedField = useCallback(
    (field: Field | undefined) => {
      focusedField.current = field;
      // While the keyboard is still closed, the covered area isn't known. `keyboardDidShow` calls
      // `showField` later.
      if (Keyboard.isVisible()) showField();
    },
    [showField],
  );

  return (
    <Context value={setFocusedField}>
      <ScrollView
        keyboardShouldPersistTaps="handled"
        scrollEventThrottle={100}
        onScroll={({ nativeEvent }) => {
          offset.current = nativeEvent.contentOffset.y;
        }}
        {...props}
        ref={scroller}
      />
    </Context>
  );
}
