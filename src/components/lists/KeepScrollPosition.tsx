import type { ReactNode, RefObject } from 'react';
import type { FlatList } from 'react-native';

export type KeepScrollPositionProps = { list: RefObject<FlatList | null>; children: ReactNode };

/** On native, `maintainVisibleContentPosition` of the list does this. */
export const KeepScrollPosition = ({ children }: KeepScrollPositionProps) => children;
