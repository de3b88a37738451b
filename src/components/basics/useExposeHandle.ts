import { useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react';

/** Calls `onRef` once with the object by which an owner drives a control, and returns that object. */
export function useExposeHandle<Handle extends object>(
  onRef: ((handle: Handle) => void) | undefined,
  operations: Handle,
) {
  const handle = useRef(operations);
  useLayoutEffect(() => {
    Object.assign(handle.current, operations);
  });
  const handOver = useEffectEvent(() => onRef?.(handle.current));
  // Not returned to the effect: React would call the result as a clean-up.
  useEffect(() => void handOver(), []);
  return handle;
}
