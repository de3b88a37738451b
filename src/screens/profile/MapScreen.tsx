import { useEffect, useState } from 'react';
import { LightBoxModal, SceneFrame } from '@/components';
import { Router } from '@/core/router';
import { addressOf } from '@/platform/geocoding';
import { Map } from '@/platform/map';

type Props = { latitude: number; longitude: number };

export function MapScreen({ latitude, longitude }: Props) {
  const [address, setAddress] = useState<string>();
  useEffect(() => {
    let isMounted = true;
    addressOf({ latitude, longitude })
      .then((place) => isMounted && setAddress(place?.address))
      .catch(() => {
        // Without an address, the marker shows the coordinates.
      });
    return () => {
      isMounted = false;
    };
  }, [latitude, longitude]);
  return (
    <LightBoxModal onEscape={Router.pop}>
      <SceneFrame>
        <Map
          latitude={latitude}
          longitude={longitude}
          title={address ?? `${latitude}, ${longitude}`}
        />
      </SceneFrame>
    </LightBoxModal>
  );
}
