/*
 * Lists the interpreter's earlier check-ins, and lets each one be opened on a map or deleted. The
 * user store holds the list and its loading state; the screen requests it through
 * `useLoadOnReturn` and again on refresh. Each row parses its own coordinates to decide whether it
 * can open the map, and asks for confirmation before it deletes anything.
 */
import { StyleSheet, View } from 'react-native';
import {
  BusySpinner,
  Icon,
  LightBoxModal,
  ListItem,
  RecordList,
  SceneFrame,
  TrashButton,
  useLoadFailure,
  useLoadOnReturn,
} from '@/components';
import { askFirst } from '@/core/askFirst';
import { dateText } from '@/core/dates';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { app } from '@/store/app';
import { useActions, useStore } from '@/store/kit/useStore';
import { user as userModule } from '@/store/user';

type Checkin = {
  id?: number;
  /** "latitude,longitude" */
  coordinates?: string | null;
  created_at?: string;
};

/**
 * Defined outside the component, so the list gets the same function on each render.
 */
const renderCheckin = (checkin: Checkin) => <CheckinRow checkin={checkin} />;

/** The places where the interpreter has checked in to a booking. */
export function PreviousCheckins() {
  const { checkins, isFetching } = useStore(({ user }) => ({
    checkins: user.previousCheckins as Checkin[],
    isFetching: user.isFetching,
  }));
  const { getPreviousCheckins } = useActions(userModule);
  useLoadOnReturn(getPreviousCheckins);

  // `useLoadFailure` is a hook although it is called inside the JSX, so it must run on each render
  // and can't be moved behind a condition. The list shows its own fetching state, which is why the
  // spinner leaves that case out.
  return (
    <LightBoxModal>
      <SceneFrame>
        <RecordList
          items={checkins}
          renderItem={renderCheckin}
          isLoading={isFetching}
          onRefresh={getPreviousCheckins}
          error={useLoadFailure('USER_GET_PREVIOUS_CHECKINS')}
          emptyText={get('NO_CHECKINS')}
          emptyIcon="location-outline"
        />
        <BusySpinner when={({ user }) => user.loading && !user.isFetching} />
      </SceneFrame>
    </LightBoxModal>
  );
}

const CheckinRow = ({ checkin }: { checkin: Checkin }) => {
  const { deleteCheckin } = useActions(userModule);
  const { routeChange } = useActions(app);
  const coordinates = checkin.coordinates ?? '';
  // "57.7,11.97" gives 57.7 and 11.97. Missing coordinates become an empty string, which gives NaN
  // for the latitude and undefined for the longitude, and both fail the check below. `map` also
  // passes an index, which `parseFloat` ignores.
  const [latitude, longitude] = coordinates.split(',').map(Number.parseFloat);
  const hasPosition = Number.isFinite(latitude) && Number.isFinite(longitude);
  // The id is optional in the record, and without one there is nothing to tell the server to
  // delete. An id of 0 would still count.
  const remove = () => {
    if (checkin.id !== undefined) deleteCheckin({ location_id: checkin.id });
  };
  // Used as the row's press handler only when `hasPosition` is true, so both numbers are finite
  // here.
  const showOnMap = () => {
    // Make Back return from the map to this list, and not to the profile.
    routeChange('');
    Router.open('map', { latitude, longitude });
  };
  return (
    <View style={styles.row}>
      <TrashButton
        name={coordinates}
        onPress={() =>
          askFirst(`${get('DELETE_CONFIRM_CHECKIN')} ${coordinates}?`, remove, {
            isDestructive: true,
          })
        }
      />
      <View style={styles.place}>
        <ListItem
          title={coordinates}
          titleTag="h3"
          subTitle={dateText(checkin.created_at, 'll')}
          listItemTitleStyle={styles.coordinates}
          listItemSubTitleStyle={styles.day}
          listItemContainerStyle={styles.words}
          onPress={hasPosition ? showOnMap : undefined}
          renderRightComponent={() =>
            hasPosition && <Icon name="chevron-forward" size={18} color={colors.iron} />
          }
        />
      </View>
    </View>
  );
};

/**
 * The rows above use these constants only when they render, which is after the module has loaded.
 */
const { colors, fonts, borderColors } = theme;

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 68,
    paddingHorizontal: 8,
    borderBottomWidth: 1,
    borderColor: borderColors.light,
  },
  place: { flex: 1 },
  words: { minHeight: 60 },
  day: { color: colors.darkGray },
  coordinates: { color: colors.dusky, fontFamily: fonts.bold },
});
