import type { ReactNode, RefObject } from 'react';
import type { FlatList } from 'react-native';

export type KeepScrollPositionProps = { list: RefObject<FlatList | null>; children: ReactNode };

/** Phones hold a list's place themselves. */
export const KeepScrollPosition = ({ children }: KeepScrollPositionProps) => children;
