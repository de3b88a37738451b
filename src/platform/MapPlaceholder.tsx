import { StyleSheet, Text, View } from 'react-native';
import Svg, { Circle, Path } from 'react-native-svg';
import type { MapProps } from './map';

const STREETS = [8, 24, 38, 62, 79, 93];

/**
 * Replaces Google's map where it isn't available. It names the place, but doesn't show where it is.
 */
export const MapPlaceholder = ({ title }: MapProps) => (
  <View role="img" aria-label={title} style={styles.map}>
    {STREETS.map((at) => (
      <View key={at} style={[styles.across, { top: `${at}%` }]} />
    ))}
    {STREETS.map((at) => (
      <View key={at} style={[styles.along, { left: `${at}%` }]} />
    ))}
    <Text style={styles.title}>{title}</Text>
    <Svg width={30} height={40} viewBox="0 0 30 40">
      <Path d="M15 40C5 26 1 21 1 14a14 14 0 0 1 28 0c0 7-4 12-14 26z" fill="#c8372d" />
      <Circle cx={15} cy={14} r={5} fill="#fff" />
    </Svg>
  </View>
);

const street = { position: 'absolute', backgroundColor: '#fff' } as const;

const styles = StyleSheet.create({
  map: {
    ...StyleSheet.absoluteFill,
    overflow: 'hidden',
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#e8efe6',
  },
  across: { ...street, left: 0, right: 0, height: 6 },
  along: { ...street, top: 0, bottom: 0, width: 6 },
  title: {
    maxWidth: 240,
    paddingVertical: 6,
    paddingHorizontal: 10,
    marginBottom: 4,
    overflow: 'hidden',
    borderRadius: 8,
    backgroundColor: '#fff',
    fontFamily: 'NunitoSans-Regular',
    fontSize: 14,
    textAlign: 'center',
  },
});
