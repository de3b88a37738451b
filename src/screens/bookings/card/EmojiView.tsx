import MaterialCommunityIcons from '@expo/vector-icons/MaterialCommunityIcons';
import MaterialIcons from '@expo/vector-icons/MaterialIcons';
import type { ComponentType } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon } from '@/components';
import { BookingType } from '@/core/constants';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';

type Picture = { name: string; set?: ComponentType<any> };

const phone = { name: 'md-call' };
const place = { name: 'location-sharp' };
const camera = { name: 'videocam' };

const pictures: Record<string, Picture[]> = {
  [BookingType.phone]: [phone],
  [BookingType.physical]: [place],
  [BookingType.videoJitsi]: [camera],
  [BookingType.videoSkype]: [camera],
  [BookingType.videoPhysical]: [camera, place],
  [BookingType.convey]: [{ name: 'clipboard-text', set: MaterialCommunityIcons }],
  [BookingType.textTranslations]: [{ name: 'sticky-note-2', set: MaterialIcons }],
};

/** What kind of booking it is, as a picture: the words stand beside it. */
export const EmojiView = ({ bookingType }: { bookingType: string }) => (
  <View style={styles.tile}>
    {(pictures[bookingType] ?? [{ name: 'help' }]).map((picture) => (
      <Icon key={picture.name} {...picture} size={moderateScale(16)} color={theme.textColor.dark} />
    ))}
  </View>
);

const styles = StyleSheet.create({
  tile: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    minWidth: moderateScale(30),
    height: moderateScale(30),
    paddingHorizontal: moderateScale(6),
    gap: 2,
    borderRadius: 8,
    backgroundColor: theme.colors.bluishGray,
  },
});
