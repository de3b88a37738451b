import { lazy, Suspense } from 'react';
import { MapPlaceholder } from './MapPlaceholder';
import { googleServices } from './googleServices';
import type { MapProps } from './map';

// Fetched when a map is first shown: most visits need none.
const GoogleMap = lazy(() => import('./googleMap').catch(() => ({ default: MapPlaceholder })));

export function Map(props: MapProps) {
  const { key, standIn } = googleServices;
  const drawn = <MapPlaceholder {...props} />;
  if (!key || standIn) return drawn;
  return (
    <Suspense>
      <GoogleMap {...props} fallback={drawn} />
    </Suspense>
  );
}
