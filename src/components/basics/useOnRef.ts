import { useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react';

/** Hands an owner, once, the object through which it drives a control; the control gets it as well. */
export function useOnRef<Handle extends object>(
  onRef: ((handle: Handle) => void) | undefined,
  operations: Handle,
) {
  const handle = useRef(operations);
  useLayoutEffect(() => {
    Object.assign(handle.current, operations);
  });
  const handOver = useEffectEvent(() => onRef?.(handle.current));
  // Whatever the owner's function answers is no clean-up.
  useEffect(() => void handOver(), []);
  return handle;
}
