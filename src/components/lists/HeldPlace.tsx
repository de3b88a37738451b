import type { ReactNode, RefObject } from 'react';
import type { FlatList } from 'react-native';

export type HeldPlaceProps = { list: RefObject<FlatList | null>; children: ReactNode };

/** Phones hold a list's place themselves. */
export const HeldPlace = ({ children }: HeldPlaceProps) => children;
