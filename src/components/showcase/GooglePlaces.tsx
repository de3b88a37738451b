/*
 * Shows the address field in its various looks, and once together with a map. In `OnTheMap` a
 * found place goes from the field into state, and from there into the text and the map.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { Config } from '@/core/config';
import { startGoogleServices } from '@/platform/googleServices';
import { Map } from '@/platform/map';
import type { Example } from '.';
import { GooglePlaces } from '../forms/GooglePlaces';
import type { LocationRecord } from '../forms/useAddressLookup';
import { Text } from '../basics/Text';

// Runs when the module is imported, and so before any of the fields below is rendered.
startGoogleServices({ key: Config.GOOGLE_KEY_ANDROID, devServerUrl: Config.GOOGLE_API_PATH });

function OnTheMap() {
  // Undefined until the field reports a place, so the text below it is empty at first.
  const [place, setPlace] = useState<LocationRecord>();
  // The defaults apply while there is no place and to fields that are undefined. With a latitude
  // of 0 no map is drawn, and the `!!` further down turns that 0 into `false`, since React Native
  // can't render a bare number inside a `View`.
  const { address = '', city = '', latitude = 0, longitude = 0 } = place ?? {};
  return (
    <>
      <GooglePlaces address="Linnégatan 42, 413 04 Göteborg, Sverige" callbackLocation={setPlace} />
      <Text tag="h5">{place ? `${address} (${city})` : ''}</Text>
      <View style={{ height: 240 }}>
        {!!latitude && <Map latitude={latitude} longitude={longitude} title={city} />}
      </View>
    </>
  );
}

export default [
  { title: 'Empty', render: () => <GooglePlaces /> },
  { title: 'Missing', render: () => <GooglePlaces placeholderTextColor="danger" /> },
  { title: 'With the current position', render: () => <GooglePlaces showCurrentLocation /> },
  {
    title: 'In a row, beside a text',
    // The field shares the line with a text, which shows how it takes up the width that is left.
    render: () => (
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: 8 }}>
        <Text>Till</Text>
        <GooglePlaces address="Storgatan 1, Umeå" />
      </View>
    ),
  },
  { title: 'Shows the result on a map', render: () => <OnTheMap /> },
  {
    title: 'Locked, without border, centred',
    // Combines three props in one example, so a change to one of them shows up together with the
    // others.
    render: () => (
      <GooglePlaces disabled hideBorder position="center" address="Storgatan 1, Umeå" />
    ),
  },
] satisfies Example[];
