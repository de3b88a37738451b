// The browser has navigators of its own, in a file that the bundler finds by this one's full name.
export { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
export { createDrawerNavigator, useDrawerStatus } from '@react-navigation/drawer';
export { createStackNavigator } from '@react-navigation/stack';
