import { createContext, use, useLayoutEffect } from 'react';

const RowContext = createContext<(() => void) | undefined>(undefined);

/** Goes around what a pressable row holds, and hears of a field in it. */
export const FieldInRow = RowContext.Provider;

/**
 * Tells the row around a field of it. A row that is a button would keep the field from keys and screen
 * readers, and browsers press a button at every blank that is typed inside.
 */
export const useFieldInRow = () => {
  const tellRow = use(RowContext);
  useLayoutEffect(() => tellRow?.(), [tellRow]);
};
