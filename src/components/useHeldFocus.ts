import type { RefObject } from 'react';
import type { HostInstance } from 'react-native';

/** Phones keep to what lies on top by themselves. */
export const useHeldFocus = (_layer: RefObject<HostInstance | null>, _isOnTop = true) => {};
