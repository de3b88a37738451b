/*
 * Shows the user's training records as a wrapping grid of badges with the course names on ribbons.
 * The records are part of the user's details in the store, which are requested on mount and on
 * each pull to refresh. With no records, the page shows either an empty state or, after a failure,
 * the reason with a press to retry.
 */
import { useEffect } from 'react';
import { Image, StyleSheet, useWindowDimensions, View } from 'react-native';
import {
  MAX_CONTENT_WIDTH,
  centeredContent,
  EmptyState,
  Icon,
  RefreshFrame,
  Text,
  useLoadFailure,
} from '@/components';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { useActions, useStore } from '@/store/kit';
import { user } from '@/store/user';

export function MyCourses() {
  // `records` is undefined until the details are there. Either flag counts as loading, which also
  // holds back the empty state below.
  const { records, isLoading } = useStore(({ user: { userDetails, loading, isFetching } }) => ({
    records: userDetails?.training_records,
    isLoading: loading || isFetching,
  }));
  const { getUserDetails } = useActions(user);
  const load = () => void getUserDetails();
  // Requests the details even if the store has some, so new courses show up. `void` keeps the
  // effect from returning the action's result, since React expects a cleanup function or nothing.
  useEffect(() => void getUserDetails(), [getUserDetails]);
  const failure = useLoadFailure('USER_GET_USER_DETAILS');
  const width = Math.min(useWindowDimensions().width, MAX_CONTENT_WIDTH);
  // All sizes derive from the capped width. At 400, the picture is 120 wide, the tile 140 and the
  // ribbon 160, so the ribbon stands out by 10 on both sides of the tile.
  const picture = width * 0.3;
  // The key falls back to the position for a record without an id. A record without a badge gets
  // an icon in a box of the picture's size, which keeps the tiles aligned. If a refresh fails
  // while courses are shown, they stay and no message replaces them.
  return (
    <RefreshFrame isRefreshing={isLoading} onRefresh={load} pageStyle={styles.page}>
      {records?.map(({ id, training }, index) => (
        <View key={id ?? index} accessible style={[styles.tile, { width: width * 0.35 }]}>
          {training?.badge_url ? (
            <Image
              source={{ uri: training.badge_url }}
              resizeMode="contain"
              style={{ width: picture, height: picture }}
            />
          ) : (
            <View style={[styles.missing, { width: picture, height: picture }]}>
              <Icon name="ribbon-outline" size={picture * 0.6} color={theme.colors.gray} />
            </View>
          )}
          {!!training?.name && (
            <View style={[styles.ribbon, { width: width * 0.4 }]}>
              <Text tag="h5" style={styles.name}>
                {training.name}
              </Text>
            </View>
          )}
        </View>
      ))}
      {!records?.length && !isLoading && (
        <View style={styles.empty}>
          <EmptyState
            icon={failure ? undefined : 'ribbon-outline'}
            text={failure ?? get('NO_DATA')}
            onPress={failure ? load : undefined}
          />
        </View>
      )}
    </RefreshFrame>
  );
}

const { colors, fonts } = theme;

const styles = StyleSheet.create({
  page: {
    ...centeredContent,
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-around',
    padding: 16,
    gap: 16,
  },
  tile: {
    alignItems: 'center',
    paddingTop: 10,
    borderRadius: 20,
    backgroundColor: colors.lightGrey,
  },
  missing: { alignItems: 'center', justifyContent: 'center' },
  // The ribbon with the course's name overlaps the badge.
  ribbon: {
    marginTop: -24,
    marginBottom: 14,
    paddingHorizontal: 4,
    paddingVertical: 7,
    borderRadius: 4,
    backgroundColor: colors.darkBlue,
  },
  name: { textAlign: 'center', color: colors.white, fontFamily: fonts.medium },
  empty: { width: '100%' },
});
