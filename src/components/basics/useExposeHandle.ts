import { useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react';

/**
 * Lets a parent control the component: passes an object with the given functions to `onRef`, once.
 * Later renders update the functions in the same object.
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
  // `void` discards the result of `onRef`, which React would otherwise call as the cleanup.
  useEffect(() => void passHandle(), []);
  return handle;
}
