import { StyleSheet, View } from 'react-native';
import { Icon, Text } from '@/components';
import type { BookingTypeCode } from '@/core/constants';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { DetailsForm } from '../details/form';
import { Group } from '../details/Group';
import { MeetingLink } from '../details/MeetingLink';
import { PlaceFields } from '../details/PlaceFields';
import { hasPlace } from '../parts/options';
import type { ReadContract } from './contract';

const videos: Partial<Record<BookingTypeCode, string>> = {
  video: 'JITSI',
  video_skype: 'OTHER_VIDEO_PLATFORMS',
  video_physical: 'VIDEO_PHYSICAL',
};

type Props = { form: DetailsForm; type: BookingTypeCode; contract: ReadContract };

/** Where to meet: at an address, on a screen, or both. */
export const Meeting = ({ form, type, contract }: Props) => {
  const video = videos[type];
  return (
    <>
      {!!video && (
        <Group form={form} holds={['skypeBookingVideoApp', 'videoUrl']}>
          <View style={styles.video}>
            <Icon name="checkmark-circle" size={26} color={theme.colors.primary} />
            <View style={styles.words}>
              <Text tag="h3" style={styles.title}>
                {get(video)}
              </Text>
              <Text style={styles.text}>{get(`${video}_DESCRIPTION_CONFIRMATION`)}</Text>
            </View>
          </View>
          {type === 'video_skype' && <MeetingLink form={form} />}
        </Group>
      )}
      {hasPlace(type) && (
        <Group form={form} holds={['address', 'instructions']}>
          <PlaceFields
            form={form}
            hasCity={type === 'physical'}
            showCurrentLocation={type === 'physical'}
            areInstructionsNeeded={contract.needs('instructions')}
          />
        </Group>
      )}
    </>
  );
};

const { colors, fonts } = theme;

const styles = StyleSheet.create({
  video: {
    flexDirection: 'row',
    gap: 10,
    padding: 12,
    borderRadius: 10,
    backgroundColor: colors.lightGrey,
  },
  words: { flex: 1, gap: 4 },
  title: { color: colors.dusky, fontFamily: fonts.bold },
  text: { color: colors.darkGray },
});
