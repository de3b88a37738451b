import { useEffect, useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import MapView, { type MapMarker, Marker, PROVIDER_GOOGLE } from 'react-native-maps';
import { MapPlaceholder } from './MapPlaceholder';
import { googleServices } from './googleServices';

export interface MapProps {
  latitude: number;
  longitude: number;
  title: string;
}

function GoogleMap({ latitude, longitude, title }: MapProps) {
  const marker = useRef<MapMarker>(null);
  const [isReady, setReady] = useState(false);
  useEffect(() => {
    if (isReady) marker.current?.showCallout();
  }, [isReady, title]);
  return (
    <MapView
      provider={PROVIDER_GOOGLE}
      style={StyleSheet.absoluteFill}
      region={{ latitude, longitude, latitudeDelta: 0.0922, longitudeDelta: 0.0421 }}
      onMapReady={() => setReady(true)}
    >
      <Marker ref={marker} coordinate={{ latitude, longitude }} title={title} />
    </MapView>
  );
}

/**
 * A map with a marker. In development or without an API key, a placeholder: without the key,
 * Google's map would crash the app on Android.
 */
export function Map(props: MapProps) {
  const { key, devServerUrl } = googleServices;
  return !key || devServerUrl ? <MapPlaceholder {...props} /> : <GoogleMap {...props} />;
}
