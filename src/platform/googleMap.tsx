import { APIProvider, InfoWindow, Map, Marker, useMarkerRef } from '@vis.gl/react-google-maps';
import { useCallback, useState, type ReactNode } from 'react';
import { googleServices } from './googleServices';
import type { MapProps } from './map';

const libraries = ['marker'];

type Props = MapProps & {
  /** Shown if Google's script can't be loaded. */
  fallback: ReactNode;
};

export default function GoogleMap({ latitude: lat, longitude: lng, title, fallback }: Props) {
  const [isMissing, setMissing] = useState(false);
  const onError = useCallback(() => setMissing(true), []);
  const [ref, marker] = useMarkerRef();
  if (isMissing) return fallback;
  return (
    <APIProvider apiKey={googleServices.key} libraries={libraries} onError={onError}>
      <Map
        defaultCenter={{ lat, lng }}
        defaultZoom={13}
        streetViewControl={false}
        style={{ position: 'absolute', inset: 0 }}
      >
        <Marker ref={ref} position={{ lat, lng }} title={title} />
        {marker && (
          <InfoWindow anchor={marker} headerDisabled shouldFocus={false}>
            {title}
          </InfoWindow>
        )}
      </Map>
    </APIProvider>
  );
}
