import {
  useCallback,
  useEffect,
  useEffectEvent,
  useReducer,
  useRef,
  useState,
  type ReactNode,
} from 'react';
import { StyleSheet, View } from 'react-native';
import { BarButton, BusySpinner, SceneFrame } from '@/components';
import { AppStore } from '@/core/appStore';
import { Router } from '@/core/router';
import type { SceneParams } from '@/core/sceneKeys';
import { theme } from '@/core/theme';
import { bookings } from '@/store/bookings';
import type { Booking, PageInfo } from '@/store/bookings/records';
import { useActions, useStore } from '@/store/kit/useStore';
import { user } from '@/store/user';

type Props = {
  /** In place of the scene's, where each role calls the list something else. */
  title?: string;
  /** Stands at the right of the header. */
  renderButton?: () => ReactNode;
  children: ReactNode;
};

/** Around the lists that the menu opens: covered while something is carried out that a card asked for. */
export function ListFrame({ title, renderButton, children }: Props) {
  const { setLoading } = useActions(bookings);
  // Or it would cover the next screen.
  useEffect(() => () => void setLoading(false), [setLoading]);
  return (
    <SceneFrame {...(title && { title })} renderRightBarButtonItem={renderButton}>
      {children}
      <BusySpinner when={({ bookings: { loading } }) => loading} />
    </SceneFrame>
  );
}

/** The user's current bookings stand in other places too, where jobs must not stay hidden. */
function clearFilter() {
  if (!AppStore.getState().user.bookingViewPreference) return;
  AppStore.dispatch(user.actions.setBookingUserViewPreference(null));
  AppStore.dispatch(bookings.actions.getMyBooking());
}

/**
 * The current and the past bookings share one filter. Each list opens whole, is loaded whenever the
 * filter changes, whoever did that, and leaves none behind. Keep `load` the same from draw to draw.
 * Whoever opens it while its first load is on its way (`isComing`) waits for that: another would begin anew.
 */
export function useSharedFilter(load: () => void, isComing: boolean, params?: SceneParams) {
  const filter = useStore(({ user: { bookingViewPreference } }) => bookingViewPreference);
  const [turn, reload] = useReducer((turns: number) => turns + 1, 0);

  useEffect(() => {
    clearFilter();
    return clearFilter;
  }, []);
  const isAsked = useRef(isComing && !filter);
  useEffect(() => {
    if (!isAsked.current) load();
    isAsked.current = false;
  }, [load, filter, turn]);

  const choose = () =>
    Router.open('bookingFilter', {
      ...params,
      initialFilter: filter,
      onFinish() {
        Router.pop();
        reload();
      },
    });

  return {
    isFiltered: !!filter,
    /** Tells one filter's rows from another's. */
    key: JSON.stringify(filter),
    reload: useCallback(() => {
      clearFilter();
      reload();
    }, []),
    renderButton: () => <FilterButton isOn={!!filter} onPress={choose} />,
  };
}

type ButtonProps = { isOn: boolean; onPress: () => void };

const FilterButton = ({ isOn, onPress }: ButtonProps) => (
  <BarButton
    icon={isOn ? 'funnel' : 'funnel-outline'}
    label="FILTER"
    size={22}
    isOn={isOn}
    onPress={onPress}
  >
    {isOn && <View style={styles.mark} />}
  </BarButton>
);

/** The rows that came after the last one that both lists have. */
function behind(before: Booking[], now: Booking[]): Booking[] {
  const places = new Map(before.map(({ id }, place) => [id, place]));
  const last = now.findLast(({ id }) => places.has(id));
  return last ? before.slice(places.get(last.id)! + 1) : [];
}

/**
 * The pages of a list, as far as somebody has read. A reload that events bring along starts with the
 * first one again: the others stay in sight until they have come anew as well.
 * Keep `load` the same from draw to draw.
 */
export function usePagination(
  bookings: Booking[],
  meta: PageInfo | null | undefined,
  load: (page?: number) => void,
) {
  const [reached, reach] = useState(1);
  const { current_page: current = 1, links } = meta?.pagination ?? {};
  const isEnd = !meta?.pagination || (Array.isArray(links) && links.length === 0);
  const isWhole = isEnd || current >= reached;

  const [shown, show] = useState({ bookings, rows: bookings });
  if (shown.bookings !== bookings)
    show({
      bookings,
      rows: isWhole ? bookings : [...bookings, ...behind(shown.rows, bookings)],
    });

  const goOn = useEffectEvent(() => {
    if (!isWhole) load(current + 1);
  });
  useEffect(() => goOn(), [meta]);

  return {
    rows: shown.rows,
    /** From the first page, which is enough for who stands there. */
    refresh: useCallback(() => {
      reach(1);
      load();
    }, [load]),
    next() {
      if (isEnd) return;
      reach(current + 1);
      load(current + 1);
    },
  };
}

const styles = StyleSheet.create({
  mark: {
    position: 'absolute',
    top: '25%',
    right: '25%',
    width: 10,
    height: 10,
    borderRadius: 5,
    borderWidth: 1.5,
    borderColor: theme.colors.primary,
    backgroundColor: theme.colors.warning,
  },
});
