import * as SplashScreen from 'expo-splash-screen';

// Keep the splash screen until `hideSplash` fades it out. By default, it disappears without a fade
// as soon as the first view is rendered.
void SplashScreen.preventAutoHideAsync();

export function hideSplash(fadeMs: number): void {
  SplashScreen.setOptions({ fade: true, duration: fadeMs });
  SplashScreen.hide();
}
