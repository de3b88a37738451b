import { lazy, Suspense } from 'react';
import { MapPlaceholder } from './MapPlaceholder';
import { googleServices } from './googleServices';
import type { MapProps } from './map';

// Load Google's map only when it is shown: most visits don't need it.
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
