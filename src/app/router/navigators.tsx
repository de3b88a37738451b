// The native navigators. This file must end with `.tsx`, although it contains no JSX: Metro would
// prefer `navigators.ts` to `navigators.web.tsx`, even on the web.
export { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
export { createDrawerNavigator, useDrawerStatus } from '@react-navigation/drawer';
export { NavigationContainer } from '@react-navigation/native';
export { createStackNavigator } from '@react-navigation/stack';
