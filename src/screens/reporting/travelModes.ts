/*
 * Pairs the travel modes on offer with their icons, and finds a mode's translated name under its
 * value in capitals.
 */
import { TravelMode } from '@/core/constants';
import { get } from '@/i18n';

export type Mode = (typeof TravelMode)[keyof typeof TravelMode];

export const travelModes: { mode: Mode; icon: string }[] = [
  { mode: TravelMode.bus, icon: 'bus' },
  { mode: TravelMode.car, icon: 'car' },
  { mode: TravelMode.bicycle, icon: 'bicycle' },
  { mode: TravelMode.walk, icon: 'walk' },
];

export const modeName = (mode: Mode) => get(mode.toUpperCase());
