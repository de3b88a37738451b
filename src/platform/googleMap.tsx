import {
  APIProvider,
  InfoWindow,
  Map,
  Marker,
  useMap,
  useMarkerRef,
} from '@vis.gl/react-google-maps';
import { useCallback, useEffect, useState, type ReactNode } from 'react';
import { googleServices } from './googleServices';
import type { MapPin, MapProps, MapRegion } from './map';

const boundsOf = ({ latitude, longitude, latitudeDelta, longitudeDelta }: MapRegion) => ({
  north: latitude + latitudeDelta / 2,
  south: latitude - latitudeDelta / 2,
  east: longitude + longitudeDelta / 2,
  west: longitude - longitudeDelta / 2,
});

/** Takes the map along when another region is to be shown; until then it is the user's to move. */
function Camera({ region }: { region: MapRegion }) {
  const map = useMap();
  const { north, south, east, west } = boundsOf(region);
  useEffect(() => map?.fitBounds({ north, south, east, west }, 0), [map, north, south, east, west]);
  return null;
}

const libraries = ['marker'];

type Point = { lat: number; lng: number } | null | undefined;

function Pin({ pin, onPoint }: { pin: MapPin; onPoint?: (point: Point) => void }) {
  const [ref, marker] = useMarkerRef();
  const { latitude: lat, longitude: lng, title } = pin;
  return (
    <>
      <Marker
        ref={ref}
        position={{ lat, lng }}
        title={title}
        draggable={Boolean(onPoint)}
        onDragEnd={({ latLng }) => onPoint?.(latLng?.toJSON())}
      />
      {marker && title && (
        <InfoWindow anchor={marker} headerDisabled shouldFocus={false}>
          {title}
        </InfoWindow>
      )}
    </>
  );
}

type Props = MapProps & {
  /** Shown when Google's script can't be had. */
  fallback: ReactNode;
};

/** Google's own map, in a page. */
export default function GoogleMap({ region, markers, onPress, fallback }: Props) {
  const [isMissing, setMissing] = useState(false);
  const onError = useCallback(() => setMissing(true), []);
  if (isMissing) return fallback;

  const onPoint = (point: Point) =>
    point && onPress?.({ latitude: point.lat, longitude: point.lng });
  return (
    <APIProvider apiKey={googleServices.key} libraries={libraries} onError={onError}>
      <Map
        defaultBounds={boundsOf(region)}
        onClick={({ detail }) => onPoint(detail.latLng)}
        streetViewControl={false}
        style={{ position: 'absolute', inset: 0 }}
      >
        <Camera region={region} />
        {markers.map((pin, index) => (
          <Pin key={index} pin={pin} onPoint={onPress && onPoint} />
        ))}
      </Map>
    </APIProvider>
  );
}
