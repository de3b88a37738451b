import { createContext, use, useLayoutEffect, useRef, type RefObject } from 'react';
import type { GestureResponderEvent } from 'react-native';
import { recordPress } from './hasPressed';

/** A field that turns its typed text into a tag when the user has finished typing. */
type TagField = RefObject<{ finish(): unknown }>;

let focusedField: TagField | undefined;

export const startTyping = (field: TagField) => {
  focusedField = field;
};
export const stopTyping = (field: TagField) => {
  if (focusedField === field) focusedField = undefined;
};

/**
 * True inside a tag field's list of suggestions: the pressed suggestion replaces the typed text,
 * which must not become a tag.
 */
export const SuggestionContext = createContext(false);

type Press = (event: GestureResponderEvent) => unknown;

/**
 * On phones, pressing "Save" doesn't take the focus from a tag field, so the typed text isn't a tag
 * yet. This handler first makes it one, and calls `onPress` after the next render.
 */
export const usePressAfterTyping = (onPress: Press | undefined): Press | undefined => {
  const isSuggestion = use(SuggestionContext);
  const latestOnPress = useRef(onPress);
  useLayoutEffect(() => {
    latestOnPress.current = onPress;
  });
  if (!onPress) return undefined;
  return (event) => {
    recordPress();
    if (isSuggestion || !focusedField) return onPress(event);
    focusedField.current.finish();
    setTimeout(() => latestOnPress.current?.(event));
  };
};
