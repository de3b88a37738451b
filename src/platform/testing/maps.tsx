import type { ReactNode } from 'react';
import { View } from 'react-native';

export default function MapView({ children }: { children?: ReactNode }) {
  return <View testID="map">{children}</View>;
}

export function Marker({ title }: { title?: string }) {
  return <View accessibilityLabel={title} />;
}

export const PROVIDER_GOOGLE = 'google';
