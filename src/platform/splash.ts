import * as SplashScreen from 'expo-splash-screen';

// Left to itself the picture goes without a fade, as soon as anything is drawn.
void SplashScreen.preventAutoHideAsync();

export function hideSplash(fadeMs: number): void {
  SplashScreen.setOptions({ fade: true, duration: fadeMs });
  SplashScreen.hide();
}
