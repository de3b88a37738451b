import * as SplashScreen from 'expo-splash-screen';

// By default, the splash screen disappears without a fade as soon as the first view is rendered.
void SplashScreen.preventAutoHideAsync();

export function hideSplash(fadeMs: number): void {
  SplashScreen.setOptions({ fade: true, duration: fadeMs });
  SplashScreen.hide();
}
