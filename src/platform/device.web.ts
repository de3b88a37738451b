import Constants from 'expo-constants';

export const platform: 'ios' | 'android' | 'web' = 'web';

export function isTablet(): boolean {
  return navigator.maxTouchPoints > 0 && Math.min(screen.width, screen.height) >= 600;
}

/** The smallest font size for text fields: iOS Safari zooms into fields with a smaller font. */
export const minInputFontSize = CSS.supports('-webkit-touch-callout', 'none') ? 16 : 0;

export function manufacturer(): string {
  return '';
}

export function systemVersion(): string {
  return '';
}

export function model(): string {
  return navigator.userAgent;
}

export function appName(): string {
  return Constants.expoConfig?.name ?? '';
}

export function appVersion(): string {
  return Constants.expoConfig?.version ?? '';
}

export function buildNumber(): string {
  return '';
}

export function packageName(): string {
  return '';
}
