import { useCallback, useEffect, useReducer, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { BarButton } from '@/components';
import { AppStore } from '@/core/appStore';
import { Router } from '@/core/router';
import type { SceneParams } from '@/core/sceneKeys';
import { theme } from '@/core/theme';
import { bookings } from '@/store/bookings';
import { useStore } from '@/store/kit/useStore';
import { user } from '@/store/user';

/**
 * Removes the filter and reloads the bookings: other screens use the same list, and need all
 * bookings.
 */
export function clearFilter() {
  if (!AppStore.getState().user.bookingViewPreference) return;
  AppStore.dispatch(user.actions.setBookingUserViewPreference(null));
  AppStore.dispatch(bookings.actions.getMyBooking());
}

type Options = {
  /**
   * Loads the list when it opens, and when the filter changes. Must be a stable function: a new one
   * loads the list again.
   */
  load: () => void;
  /** Whether the first load is already running, so that the hook doesn't start it again. */
  isLoading: boolean;
  params?: SceneParams;
};

/**
 * Loads a list of current or past bookings with the user's filter. All these lists share one stored
 * filter, which is cleared whenever a list opens or closes.
 */
export function useSharedFilter({ load, isLoading, params }: Options) {
  const filter = useStore(({ user: { bookingViewPreference } }) => bookingViewPreference);
  const [reloadCount, reload] = useReducer((count: number) => count + 1, 0);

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
     * For the React key of the list: a new filter creates a new list, which can't show rows of the
     * old filter.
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
