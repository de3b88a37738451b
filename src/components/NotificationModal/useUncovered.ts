import { NavigationContext } from '@react-navigation/native';
import { useContext, useEffect, useEffectEvent, useState } from 'react';

const DOUBLE_TAP = 400;

/**
 * Another message may have lain over this one. Once that has left, screen readers are led to this one,
 * and it is spared, for as long as the answer is true, the second tap that was meant for the other.
 */
export function useUncovered(lead: () => void) {
  const navigation = useContext(NavigationContext);
  const [isNew, setNew] = useState(false);
  const uncover = useEffectEvent(() => {
    lead();
    setNew(true);
  });
  useEffect(() => {
    let isCovered = false;
    const stopCovering = navigation?.addListener('blur', () => {
      isCovered = true;
    });
    const stopUncovering = navigation?.addListener('focus', () => {
      if (isCovered) uncover();
      isCovered = false;
    });
    return () => {
      stopCovering?.();
      stopUncovering?.();
    };
  }, [navigation]);

  useEffect(() => {
    if (!isNew) return;
    const timer = setTimeout(() => setNew(false), DOUBLE_TAP);
    return () => clearTimeout(timer);
  }, [isNew]);
  return isNew;
}
