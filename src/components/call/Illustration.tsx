import type { ReactNode } from 'react';
import { useWindowDimensions } from 'react-native';

/** Hides a picture on low screens, such as phones in landscape, to leave space for the texts. */
export const Illustration = ({ children }: { children: ReactNode }) =>
  useWindowDimensions().height < 500 ? null : children;
