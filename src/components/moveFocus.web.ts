import type { RefObject } from 'react';
import type { HostInstance } from 'react-native';

/** Leads keys and screen readers to something that has just appeared. */
export const moveFocus = (to: RefObject<HostInstance | null>) => to.current?.focus();
