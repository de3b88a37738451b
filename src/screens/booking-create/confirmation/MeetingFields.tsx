import { StyleSheet, View } from 'react-native';
import { FieldGroup, Icon, Text, useField } from '@/components';
import type { BookingTypeCode } from '@/core/constants';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { ReadContract } from '@/store/bookings/contract';
import { needsAddress } from '../parts/bookingTypes';
import { MeetingLink } from '../parts/MeetingLink';
import type { OrderForm } from '../parts/order';
import { PlaceFields } from '../parts/PlaceFields';

const videoTitles: Partial<Record<BookingTypeCode, string>> = {
  video: 'JITSI',
  video_skype: 'OTHER_VIDEO_PLATFORMS',
  video_physical: 'VIDEO_PHYSICAL',
};

type Props = { form: OrderForm; type: BookingTypeCode; contract: ReadContract };

/** The video meeting, the address or both, depending on the booking type. */
export function MeetingFields({ form, type, contract }: Props) {
  const videoTitle = videoTitles[type];
  const prefilledAddress = useField(form, (fields) => fields.proposed.address);
  return (
    <>
      {!!videoTitle && (
        <FieldGroup form={form} fields={['skypeBookingVideoApp', 'videoUrl']}>
          <View style={styles.video}>
            <Icon name="checkmark-circle" size={26} color={colors.primary} />
            <View style={styles.texts}>
              <Text tag="h3" style={styles.title}>
                {get(videoTitle)}
              </Text>
              <Text style={styles.text}>{get(`${videoTitle}_DESCRIPTION_CONFIRMATION`)}</Text>
            </View>
          </View>
          {type === 'video_skype' && <MeetingLink form={form} />}
        </FieldGroup>
      )}
      {needsAddress(type) && (
        <FieldGroup form={form} fields={['address', 'city', 'instructions']}>
          <PlaceFields
            // Remount the fields when the prefilled address changes: `AddressField` only reads its
            // initial value.
            key={prefilledAddress}
            form={form}
            hasCityField={type === 'physical'}
            showCurrentLocation={type === 'physical'}
            hasRequiredInstructions={contract.needs('instructions')}
          />
        </FieldGroup>
      )}
    </>
  );
}

const { colors, fonts } = theme;

const styles = StyleSheet.create({
  video: {
    flexDirection: 'row',
    gap: 10,
    padding: 12,
    borderRadius: 10,
    backgroundColor: colors.lightGrey,
  },
  texts: { flex: 1, gap: 4 },
  title: { color: colors.dusky, fontFamily: fonts.bold },
  text: { color: colors.darkGray },
});
