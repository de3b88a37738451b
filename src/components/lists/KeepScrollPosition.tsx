import type { ReactNode, RefObject } from 'react';
import type { FlatList } from 'react-native';

export type KeepScrollPositionProps = { list: RefObject<FlatList | null>; children: ReactNode };

/** Does nothing on native, where the list's `maintainVisibleContentPosition` keeps the position. */
export const KeepScrollPosition = ({ children }: KeepScrollPositionProps) => children;
