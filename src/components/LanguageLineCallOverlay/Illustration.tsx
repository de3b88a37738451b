import type { ReactNode } from 'react';
import { useWindowDimensions } from 'react-native';

/** Leaves the room to the words where there is little, as on a phone that lies on its side. */
export const Illustration = ({ children }: { children: ReactNode }) =>
  useWindowDimensions().height < 500 ? null : children;
