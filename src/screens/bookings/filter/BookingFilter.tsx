import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import {
  DashboardContainer,
  FormButtons,
  Icon,
  PressArea,
  SubmitBar,
  Text,
  TextInput,
  column,
} from '@/components';
import { getInfo } from '@/core/appHelpers';
import type { BookingTypeCode } from '@/core/constants';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { chooseLanguages } from '@/screens/booking-create/parts/choose';
import { Row } from '@/screens/booking-create/parts/Row';
import { useActions, useStore } from '@/store/kit/useStore';
import type { Language } from '@/store/languages/service';
import { user } from '@/store/user';
import { myself, summaryOf, type Colleague } from './colleagues';
import { TypeBox } from './TypeBox';
import { UsersRow } from './UsersRow';

/** How the lists of bookings are narrowed. */
type Filter = {
  customers: Colleague[];
  bookingNumber: string | null;
  language: Language[];
  /** The same: by it the form opens again as it was. */
  languages: Language[];
  bookingTypes: BookingTypeCode[];
};

type Props = {
  initialFilter?: Partial<Filter> | null;
  /** Leads back to the list. */
  onFinish: () => void;
  hideCustomerField?: boolean;
};

const types: [BookingTypeCode, string][] = [
  ['phone', 'TELEPHONE'],
  ['physical', 'PHYSICAL'],
  ['convey', 'CONVEYING_SERVICE'],
  ['text_translation', 'TEXT_TRANSLATION'],
  ['video', 'JITSI'],
  ['video_skype', 'OTHER_VIDEO_PLATFORMS'],
  ['video_physical', 'VIDEO_PHYSICAL'],
];

const fieldsOf = ({ customers, bookingNumber, languages, bookingTypes }: Partial<Filter>) => ({
  customers: customers?.length ? customers : [myself()],
  bookingNumber: bookingNumber ?? null,
  languages: languages ?? [],
  bookingTypes: bookingTypes ?? [],
});

export function BookingFilter({ initialFilter, onFinish, hideCustomerField = false }: Props) {
  const [fields, setFields] = useState(() => fieldsOf(initialFilter ?? {}));
  const { customers, bookingNumber, languages, bookingTypes } = fields;
  const set = (changes: Partial<typeof fields>) => setFields((now) => ({ ...now, ...changes }));
  const { setBookingUserViewPreference } = useActions(user);
  const seesColleagues = useStore(
    ({ user: { isCustomer, userDetails } }) =>
      isCustomer && userDetails?.customer_data?.department?.disallow_users_view_bookings === false,
  );

  const apply = () => {
    setBookingUserViewPreference({ ...fields, language: languages } satisfies Filter);
    onFinish();
  };
  const reset = () => {
    setFields(fieldsOf({}));
    setBookingUserViewPreference(null);
  };
  const toggle = (type: BookingTypeCode) =>
    set({
      bookingTypes: bookingTypes.includes(type)
        ? bookingTypes.filter((each) => each !== type)
        : [...bookingTypes, type],
    });

  return (
    <DashboardContainer onPressedBack={onFinish}>
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.page}>
        <View style={styles.top}>
          <Text tag="h1" role="heading" style={styles.title}>
            {get('FILTER')}
          </Text>
          <PressArea accessibilityLabel={get('CLOSE')} onPress={onFinish} style={styles.close}>
            <Icon name="close" size={moderateScale(28)} color={theme.colors.dusky} />
          </PressArea>
        </View>
        {seesColleagues && !hideCustomerField && (
          <UsersRow chosen={customers} onChoose={(chosen) => set({ customers: chosen })} />
        )}
        <View style={styles.field}>
          <TextInput
            label={get('ENTER_BOOKING_NUMBER')}
            value={bookingNumber}
            onChangeText={(text) => set({ bookingNumber: text || null })}
            keyboardType="number-pad"
            returnKeyType="done"
            backgroundColor="transparent"
            borderRadius={10}
          />
        </View>
        <Row
          title={get('SELECT_LANGUAGE')}
          value={summaryOf(languages.map(({ name }) => name))}
          onPress={() => chooseLanguages(languages, (chosen) => set({ languages: chosen }))}
          end={
            languages.length ? <ClearButton onPress={() => set({ languages: [] })} /> : undefined
          }
        />
        <Text tag="h3" role="heading" style={styles.heading}>
          {get('TYPE_OF_MISSION')}
        </Text>
        <View style={styles.types}>
          {types
            .filter(([type]) => type !== 'video_physical' || getInfo('BOOKING_VIDEO_PHYSICAL'))
            .map(([type, title]) => (
              <TypeBox
                key={type}
                title={get(title)}
                isChosen={bookingTypes.includes(type)}
                onPress={() => toggle(type)}
              />
            ))}
        </View>
      </ScrollView>
      <SubmitBar>
        <FormButtons title="APPLY" cancelTitle="RESET" onPress={apply} onCancel={reset} />
      </SubmitBar>
    </DashboardContainer>
  );
}

const ClearButton = ({ onPress }: { onPress: () => void }) => (
  <View style={styles.end}>
    <PressArea
      accessibilityLabel={`${get('DELETE')}, ${get('SELECT_LANGUAGE')}`}
      onPress={onPress}
      hitSlop={4}
      style={styles.clear}
    >
      <Icon name="close-circle" size={22} color={theme.colors.darkGray} />
    </PressArea>
    <Icon name="chevron-forward" size={18} color={theme.colors.iron} />
  </View>
);

const { colors, fonts } = theme;

const styles = StyleSheet.create({
  page: { ...column, paddingBottom: 24 },
  top: { flexDirection: 'row', alignItems: 'center', paddingLeft: 20, paddingVertical: 8 },
  title: { flex: 1, color: colors.dusky, fontFamily: fonts.bold },
  close: { width: 56, height: 56, alignItems: 'center', justifyContent: 'center' },
  field: { paddingHorizontal: 20, paddingVertical: 12 },
  end: { flexDirection: 'row', alignItems: 'center' },
  clear: { width: 40, height: 36, alignItems: 'center', justifyContent: 'center' },
  heading: { paddingHorizontal: 20, paddingTop: 20, color: colors.darkGray },
  types: { flexDirection: 'row', flexWrap: 'wrap', gap: 10, paddingHorizontal: 20, paddingTop: 12 },
});
