import { lazy, Suspense } from 'react';
import { MapPlaceholder } from './MapPlaceholder';
import { googleServices } from './googleServices';
import type { MapProps } from './map';

// Lazy-loaded, as most visits don't show a map.
const GoogleMap = lazy(() => import('./googleMap').catch(() => ({ default: MapPlaceholder })));

export function Map(props: MapProps) {
  const { key, devServerUrl } = googleServices;
  const placeholder = <MapPlaceholder {...props} />;
  if (!key || devServerUrl) return placeholder;
  return (
    <Suspense>
      <GoogleMap {...props} fallback={placeholder} />
    </Suspense>
  );
}
