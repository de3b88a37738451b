import { useCallback, useEffect, useReducer } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon, PressArea } from '@/components';
import { AppStore } from '@/core/appStore';
import { moderateScale } from '@/core/scaling';
import { Router, type SceneParams } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { bookings } from '@/store/bookings';
import { useStore } from '@/store/kit/useStore';
import { user } from '@/store/user';

/** The user's current bookings stand in other places too, where jobs must not stay hidden. */
function clearFilter() {
  if (!AppStore.getState().user.bookingViewPreference) return;
  AppStore.dispatch(user.actions.setBookingUserViewPreference(null));
  AppStore.dispatch(bookings.actions.getMyBooking());
}

/**
 * The current and the past bookings share one filter. Each list opens whole, is loaded whenever the
 * filter changes, whoever did that, and leaves none behind. Keep `load` the same from draw to draw.
 */
export function useSharedFilter(load: () => void, params?: SceneParams) {
  const filter = useStore(({ user: { bookingViewPreference } }) => bookingViewPreference);
  const [turn, reload] = useReducer((turns: number) => turns + 1, 0);

  useEffect(() => {
    clearFilter();
    return clearFilter;
  }, []);
  useEffect(() => load(), [load, filter, turn]);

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
  <PressArea
    accessibilityLabel={get('FILTER')}
    aria-pressed={isOn}
    onPress={onPress}
    style={styles.button}
  >
    <Icon name={isOn ? 'funnel' : 'funnel-outline'} size={moderateScale(22)} color="#fff" />
    {isOn && <View style={styles.mark} />}
  </PressArea>
);

const styles = StyleSheet.create({
  button: { flex: 1, alignSelf: 'stretch', alignItems: 'center', justifyContent: 'center' },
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
