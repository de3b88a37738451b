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
import type { Booking } from '@/store/bookings/records';
import type { PageInfo } from '@/store/kit';
import { useActions, useStore } from '@/store/kit/useStore';
import { user } from '@/store/user';

type Props = {
  /** The title, if it depends on the user's role. By default, the scene's own title is shown. */
  title?: string;
  /** Renders a button at the right of the header. */
  renderButton?: () => ReactNode;
  children: ReactNode;
};

/** The frame of the booking lists. Shows a spinner while an action of a card is running. */
export function ListFrame({ title, renderButton, children }: Props) {
  const { setLoading } = useActions(bookings);
  // Switch the spinner off when the list closes, or it would cover the next screen.
  useEffect(() => () => void setLoading(false), [setLoading]);
  return (
    <SceneFrame {...(title && { title })} renderRightBarButtonItem={renderButton}>
      {children}
      <BusySpinner when={({ bookings: { loading } }) => loading} />
    </SceneFrame>
  );
}

/**
 * Clears the shared filter, and reloads the current bookings without it. Other screens show the
 * same bookings, and must not hide any job.
 */
function clearFilter() {
  if (!AppStore.getState().user.bookingViewPreference) return;
  AppStore.dispatch(user.actions.setBookingUserViewPreference(null));
  AppStore.dispatch(bookings.actions.getMyBooking());
}

/**
 * The filter that the lists of current and past bookings share. It is cleared when a list opens or
 * closes, and the list reloads whenever the filter changes.
 *
 * `load` must be stable. If the first load is already running (`isLoading`), it isn't started
 * again.
 */
export function useSharedFilter(load: () => void, isLoading: boolean, params?: SceneParams) {
  const filter = useStore(({ user: { bookingViewPreference } }) => bookingViewPreference);
  const [reloadCount, reload] = useReducer((turns: number) => turns + 1, 0);

  useEffect(() => {
    clearFilter();
    return clearFilter;
  }, []);
  const isLoadRunning = useRef(isLoading && !filter);
  useEffect(() => {
    if (!isLoadRunning.current) load();
    isLoadRunning.current = false;
  }, [load, filter, reloadCount]);

  const openFilter = () =>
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
    /**
     * Changes with the filter. As the list's React key, it keeps rows of different filters apart.
     */
    key: JSON.stringify(filter),
    reload: useCallback(() => {
      clearFilter();
      reload();
    }, []),
    renderButton: () => <FilterButton isOn={!!filter} onPress={openFilter} />,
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

/**
 * The rows of the later pages: those of `before` that follow the last row that both lists contain.
 */
function rowsAfterShared(before: Booking[], now: Booking[]): Booking[] {
  const indexes = new Map(before.map(({ id }, index) => [id, index]));
  const last = now.findLast(({ id }) => indexes.has(id));
  return last ? before.slice(indexes.get(last.id)! + 1) : [];
}

/**
 * Loads a list page by page. When an event reloads the first page, the later pages stay visible,
 * and are then reloaded one by one, up to the last one that the user has seen.
 *
 * `load` must be stable.
 */
export function usePagination(
  bookings: Booking[],
  meta: PageInfo | null | undefined,
  load: (page?: number) => void,
) {
  const [targetPage, setTargetPage] = useState(1);
  const { current_page: current = 1, links } = meta?.pagination ?? {};
  const isEnd = !meta?.pagination || (Array.isArray(links) && links.length === 0);
  const isFullyLoaded = isEnd || current >= targetPage;

  const [shown, setShown] = useState({ bookings, rows: bookings });
  if (shown.bookings !== bookings)
    setShown({
      bookings,
      rows: isFullyLoaded ? bookings : [...bookings, ...rowsAfterShared(shown.rows, bookings)],
    });

  const loadMissingPage = useEffectEvent(() => {
    if (!isFullyLoaded) load(current + 1);
  });
  useEffect(() => loadMissingPage(), [meta]);

  return {
    rows: shown.rows,
    /** Reloads only the first page: the user has pulled the list down, so they are at its top. */
    refresh: useCallback(() => {
      setTargetPage(1);
      load();
    }, [load]),
    loadNext() {
      if (isEnd) return;
      setTargetPage(current + 1);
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
