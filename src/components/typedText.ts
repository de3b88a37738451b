import { createContext, use, useLayoutEffect, useRef, type RefObject } from 'react';
import type { GestureResponderEvent } from 'react-native';

/** A field that makes values of what is typed in it. */
type Field = RefObject<{ finish(): unknown }>;

/** The one that has the keyboard. */
let field: Field | undefined;

export const startTyping = (own: Field) => {
  field = own;
};
export const stopTyping = (own: Field) => {
  if (field === own) field = undefined;
};

/** Around a field's suggestions: the one that is pressed takes the place of what is typed. */
export const SuggestionContext = createContext(false);

type Press = (event: GestureResponderEvent) => unknown;

/**
 * On phones a pressed button leaves the keyboard where it is. What is typed there is finished first, and
 * the press then reaches its owner as it is drawn with the new value: "Save" saves that as well.
 */
export const usePressAfterTyping = (onPress: Press | undefined): Press | undefined => {
  const isSuggestion = use(SuggestionContext);
  const latest = useRef(onPress);
  useLayoutEffect(() => {
    latest.current = onPress;
  });
  return (
    onPress &&
    ((event) => {
      if (isSuggestion || !field) return onPress(event);
      field.current.finish();
      setTimeout(() => latest.current?.(event));
    })
  );
};
