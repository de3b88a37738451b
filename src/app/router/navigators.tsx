// A page has navigators of its own. The bundler finds them only beside a file of the same ending.
export { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
export { createDrawerNavigator, useDrawerStatus } from '@react-navigation/drawer';
export { NavigationContainer } from '@react-navigation/native';
export { createStackNavigator } from '@react-navigation/stack';
