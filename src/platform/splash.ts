import * as SplashScreen from 'expo-splash-screen';

export function hideSplash(fadeMs: number): void {
  SplashScreen.setOptions({ fade: true, duration: fadeMs });
  SplashScreen.hide();
}
