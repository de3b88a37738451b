import { NavigationContext } from '@react-navigation/native';
import { useContext, useEffect, useEffectEvent, useState } from 'react';

/** Until what comes over a message has faded in. */
const FADE = 200;
const DOUBLE_TAP = 400;

/**
 * What lies over a message: something else, for which it steps back; or nothing any more, and then
 * screen readers are led to it, while it is spared the second tap that was meant for the other.
 */
export function useCover(lead: () => void) {
  const navigation = useContext(NavigationContext);
  const [cover, setCover] = useState<'none' | 'coming' | 'there' | 'gone'>('none');

  const uncover = useEffectEvent(() => {
    if (cover === 'none') return;
    lead();
    setCover('gone');
  });
  useEffect(() => {
    const stops = [
      navigation?.addListener('blur', () => setCover('coming')),
      navigation?.addListener('focus', () => uncover()),
    ];
    return () => stops.forEach((stop) => stop?.());
  }, [navigation]);

  useEffect(() => {
    if (cover !== 'coming' && cover !== 'gone') return;
    const timer =
      cover === 'coming'
        ? setTimeout(() => setCover('there'), FADE)
        : setTimeout(() => setCover('none'), DOUBLE_TAP);
    return () => clearTimeout(timer);
  }, [cover]);
  return cover;
}
