import { useRef, useState } from 'react';

/**
 * Runs one operation of a screen at a time. `runOnce` does nothing, and returns undefined, while
 * another operation is running: a double tap can come before a spinner is shown.
 */
export function useRunOnce() {
  const [isRunning, setRunning] = useState(false);
  const hasStarted = useRef(false);
  const runOnce = async <Result>(operation: () => Promise<Result>): Promise<Result | undefined> => {
    if (hasStarted.current) return undefined;
    hasStarted.current = true;
    setRunning(true);
    try {
      return await operation();
    } finally {
      hasStarted.current = false;
      setRunning(false);
    }
  };
  return { isRunning, runOnce };
}
