import * as Application from 'expo-application';
import * as Device from 'expo-device';
import { Platform } from 'react-native';

export const platform: 'ios' | 'android' | 'web' = Platform.OS === 'ios' ? 'ios' : 'android';

export function isTablet(): boolean {
  return Device.deviceType === Device.DeviceType.TABLET;
}

export function manufacturer(): string {
  return Device.manufacturer ?? '';
}

export function systemVersion(): string {
  return Device.osVersion ?? '';
}

/** The manufacturer's code for the model, such as "iPhone14,2" or "SM-G991B". */
export function model(): string {
  return Device.modelId ?? Device.modelName ?? '';
}

/**
 * The smallest font size for text fields. Only Safari on iOS needs one: it zooms into fields with a
 * smaller font.
 */
export const minInputFontSize: number = 0;

export function appName(): string {
  return Application.applicationName ?? '';
}

export function appVersion(): string {
  return Application.nativeApplicationVersion ?? '';
}

export function buildNumber(): string {
  return Application.nativeBuildVersion ?? '';
}

export function packageName(): string {
  return Application.applicationId ?? '';
}
