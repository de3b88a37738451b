import { createContext, use, useLayoutEffect } from 'react';

const PressContext = createContext<(() => void) | undefined>(undefined);

/** Goes around what can be pressed, and hears of a field inside. */
export const FieldInside = PressContext.Provider;

/** Tells what can be pressed around a field of that field. */
export const useTellOfField = () => {
  const tell = use(PressContext);
  useLayoutEffect(() => tell?.(), [tell]);
};
