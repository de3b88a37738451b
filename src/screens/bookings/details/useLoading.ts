import { NavigationContext } from '@react-navigation/native';
import { use, useEffect, useEffectEvent, useRef } from 'react';
import { bookings } from '@/store/bookings';
import { useActions, useStore } from '@/store/kit/useStore';

/**
 * Fetches a booking when its details open, and again when it may have become another: the lists were
 * loaded anew, for which something has happened here or on the other side, or somebody comes back from
 * a form that lay over it. What is known already can be read and used meanwhile: the spinner belongs
 * to what the user asked for.
 */
export function useLoading(id: number) {
  const { getBookingDetailsByIdWithoutLoading, setLoading } = useActions(bookings);
  const { mine, offered } = useStore(({ bookings: { myBookings, potentialBookings } }) => ({
    mine: myBookings,
    offered: potentialBookings,
  }));
  const navigation = use(NavigationContext);
  const isOpen = useRef(false);
  const refresh = useEffectEvent(() => {
    if (isOpen.current && (navigation?.isFocused() ?? true))
      getBookingDetailsByIdWithoutLoading({ id });
  });

  useEffect(() => refresh(), [mine, offered]);
  useEffect(() => {
    let wasLeft = false;
    const ends = [
      navigation?.addListener('blur', () => (wasLeft = true)),
      navigation?.addListener('focus', () => {
        if (wasLeft) refresh();
      }),
    ];
    return () => ends.forEach((end) => end?.());
  }, [navigation]);
  useEffect(() => {
    isOpen.current = true;
    getBookingDetailsByIdWithoutLoading({ id });
    return () => {
      isOpen.current = false;
      setLoading(false);
    };
  }, [getBookingDetailsByIdWithoutLoading, setLoading, id]);
}
