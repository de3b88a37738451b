import { useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react';

/**
 * Passes an object with functions that control the component to `onRef`, once. The object stays the
 * same, its functions are updated.
 */
export function useExposeHandle<Handle extends object>(
  onRef: ((handle: Handle) => void) | undefined,
  functions: Handle,
) {
  const handle = useRef(functions);
  useLayoutEffect(() => {
    Object.assign(handle.current, functions);
  });
  const passHandle = useEffectEvent(() => onRef?.(handle.current));
  // `void`: React would call a returned function as the cleanup.
  useEffect(() => void passHandle(), []);
  return handle;
}
