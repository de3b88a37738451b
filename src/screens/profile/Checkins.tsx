import { useEffect, useEffectEvent, useState } from 'react';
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
} from '@/components';
import { askFirst } from '@/core/askFirst';
import { dateText } from '@/core/dates';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { addressOf } from '@/platform/geocoding';
import { Map } from '@/platform/map';
import { app } from '@/store/app';
import { useActions, useStore } from '@/store/kit/useStore';
import { user as userModule } from '@/store/user';

type Position = { latitude: number; longitude: number };

/** Where an interpreter checked in to a booking, as "latitude,longitude". */
type Checkin = { id?: number; coordinates?: string | null; created_at?: string };

const renderCheckin = (checkin: Checkin) => <CheckinRow checkin={checkin} />;

export function PreviousCheckins() {
  const { checkins, isFetching } = useStore(({ user }) => ({
    checkins: user.previousCheckins as Checkin[],
    isFetching: user.isFetching,
  }));
  const { getPreviousCheckins } = useActions(userModule);
  const start = useEffectEvent(() => void getPreviousCheckins());
  useEffect(() => start(), []);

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
        {/* No spinner while the check-ins load: their list has its own loading indicator. */}
        <BusySpinner when={({ user }) => user.loading && !user.isFetching} />
      </SceneFrame>
    </LightBoxModal>
  );
}

const CheckinRow = ({ checkin }: { checkin: Checkin }) => {
  const { deleteCheckin } = useActions(userModule);
  const { routeChange } = useActions(app);
  const coordinates = checkin.coordinates ?? '';
  const [latitude, longitude] = coordinates.split(',').map(Number.parseFloat);
  const hasPosition = Number.isFinite(latitude) && Number.isFinite(longitude);
  const remove = () => {
    if (checkin.id !== undefined) deleteCheckin({ location_id: checkin.id });
  };
  const showOnMap = () => {
    // Reset the current route, so that Back leads from the map to this list and not to the profile.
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
 * A map with a marker at the place of a check-in. The marker's title is the address, once that is
 * found.
 */
export function MapScreen({ latitude, longitude }: Position) {
  const [address, setAddress] = useState<string>();
  useEffect(() => {
    let isMounted = true;
    addressOf({ latitude, longitude })
      .then((place) => isMounted && setAddress(place?.address))
      // If the address can't be found, show the marker without it.
      .catch(() => {});
    return () => {
      isMounted = false;
    };
  }, [latitude, longitude]);
  return (
    <LightBoxModal onEscape={Router.pop}>
      <SceneFrame>
        <Map
          latitude={latitude}
          longitude={longitude}
          title={address ?? `${latitude}, ${longitude}`}
        />
      </SceneFrame>
    </LightBoxModal>
  );
}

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
