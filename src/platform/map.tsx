import { useEffect, useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import MapView, { type MapMarker, Marker, PROVIDER_GOOGLE } from 'react-native-maps';

export interface MapPosition {
  latitude: number;
  longitude: number;
}

/** The part of the world that is shown: its centre and its spans in degrees. */
export interface MapRegion extends MapPosition {
  latitudeDelta: number;
  longitudeDelta: number;
}

export interface MapPin extends MapPosition {
  /** Shown in a bubble over the pin. */
  title?: string;
}

export interface MapProps {
  region: MapRegion;
  markers: MapPin[];
  /** The user pointed at a place, or dragged a pin there. */
  onPress?(position: MapPosition): void;
}

interface PinProps {
  pin: MapPin;
  mapReady: boolean;
  onPress: MapProps['onPress'];
}

function Pin({ pin, mapReady, onPress }: PinProps) {
  const marker = useRef<MapMarker>(null);
  useEffect(() => {
    if (mapReady && pin.title) marker.current?.showCallout();
  }, [mapReady, pin.title]);
  return (
    <Marker
      ref={marker}
      coordinate={pin}
      title={pin.title}
      draggable={Boolean(onPress)}
      onDragEnd={({ nativeEvent }) => onPress?.(nativeEvent.coordinate)}
    />
  );
}

export function Map({ region, markers, onPress }: MapProps) {
  const [ready, setReady] = useState(false);
  return (
    <MapView
      provider={PROVIDER_GOOGLE}
      style={StyleSheet.absoluteFill}
      region={region}
      onMapReady={() => setReady(true)}
      onPress={({ nativeEvent }) => onPress?.(nativeEvent.coordinate)}
    >
      {markers.map((pin, index) => (
        <Pin key={index} pin={pin} mapReady={ready} onPress={onPress} />
      ))}
    </MapView>
  );
}
