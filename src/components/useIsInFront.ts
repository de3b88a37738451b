import { NavigationContext } from '@react-navigation/native';
import { useContext } from 'react';

/**
 * Screens stay mounted under others and in tabs behind; only the one in front answers for the device.
 * What stands outside of all scenes always does.
 */
export const useIsInFront = () => {
  const navigation = useContext(NavigationContext);
  return () => navigation?.isFocused() ?? true;
};
