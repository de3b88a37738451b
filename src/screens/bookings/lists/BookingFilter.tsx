import equal from 'fast-deep-equal';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  centeredContent,
  DashboardContainer,
  FormBody,
  FormButtons,
  Icon,
  PressArea,
  Text,
  useIsLargeText,
  Row,
  TextField,
} from '@/components';
import { getInfo } from '@/core/config';
import type { BookingTypeCode } from '@/core/constants';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { chooseLanguages } from '@/screens/booking-create/parts/choose';
import { useActions, useStore } from '@/store/kit/useStore';
import type { Language } from '@/store/languages/service';
import { user } from '@/store/user';
import { ColleaguesRow, ownBookings, type Colleague } from './ColleaguesRow';
import { summarize } from './summarize';
import { clearFilter } from './useSharedFilter';

type Filter = {
  customers: Colleague[];
  bookingNumber: string | null;
  language: Language[];
  /**
   * Contains the same languages as `language`: this form reads `languages`, but the requests of the
   * lists read `language`.
   */
  languages: Language[];
  bookingTypes: BookingTypeCode[];
};

type Props = {
  initialFilter?: Partial<Filter> | null;
  /** Closes the form. */
  onFinish: () => void;
  hideCustomerField?: boolean;
};

const typeTitles: [BookingTypeCode, string][] = [
  ['phone', 'TELEPHONE'],
  ['physical', 'PHYSICAL'],
  ['convey', 'CONVEYING_SERVICE'],
  ['text_translation', 'TEXT_TRANSLATION'],
  ['video', 'JITSI'],
  ['video_skype', 'OTHER_VIDEO_PLATFORMS'],
  ['video_physical', 'VIDEO_PHYSICAL'],
];

const withDefaults = ({ customers, bookingNumber, languages, bookingTypes }: Partial<Filter>) => ({
  customers: customers ?? [ownBookings()],
  bookingNumber: bookingNumber ?? null,
  languages: languages ?? [],
  bookingTypes: bookingTypes ?? [],
});

export function BookingFilter({ initialFilter, onFinish, hideCustomerField = false }: Props) {
  const [fields, setFields] = useState(() => withDefaults(initialFilter ?? {}));
  const { customers, bookingNumber, languages, bookingTypes } = fields;
  const update = (changes: Partial<typeof fields>) =>
    setFields((current) => ({ ...current, ...changes }));
  const { setBookingUserViewPreference } = useActions(user);
  const canSeeColleagues = useStore(
    ({ user: { isCustomer, userDetails } }) =>
      isCustomer && userDetails?.customer_data?.department?.disallow_users_view_bookings === false,
  );

  const apply = () => {
    const isEmpty = equal(fields, withDefaults({}));
    if (isEmpty) clearFilter();
    else setBookingUserViewPreference({ ...fields, language: languages } satisfies Filter);
    onFinish();
  };
  const reset = () => {
    setFields(withDefaults({}));
    clearFilter();
  };
  const toggleType = (type: BookingTypeCode) =>
    update({
      bookingTypes: bookingTypes.includes(type)
        ? bookingTypes.filter((other) => other !== type)
        : [...bookingTypes, type],
    });

  return (
    <DashboardContainer onPressedBack={onFinish}>
      <FormBody
        style={styles.page}
        buttons={<FormButtons title="APPLY" cancelTitle="RESET" onPress={apply} onCancel={reset} />}
      >
        <View style={styles.top}>
          <Text tag="h1" role="heading" style={styles.title}>
            {get('FILTER')}
          </Text>
          <PressArea accessibilityLabel={get('CLOSE')} onPress={onFinish} style={styles.close}>
            <Icon name="close" size={moderateScale(28)} color={theme.colors.dusky} />
          </PressArea>
        </View>
        {canSeeColleagues && !hideCustomerField && (
          <ColleaguesRow chosen={customers} onChoose={(chosen) => update({ customers: chosen })} />
        )}
        <View style={styles.field}>
          <TextField
            title={get('ENTER_BOOKING_NUMBER')}
            placeholderText=" "
            value={bookingNumber}
            // The app shows booking numbers with a "#".
            onChangeText={(text) => update({ bookingNumber: text.replace('#', '') || null })}
            keyboardType="number-pad"
            returnKeyType="done"
          />
        </View>
        <Row
          title={get('SELECT_LANGUAGE')}
          value={summarize(languages.map(({ name }) => name))}
          onPress={() => chooseLanguages(languages, (chosen) => update({ languages: chosen }))}
          end={
            languages.length ? (
              <ClearLanguages onPress={() => update({ languages: [] })} />
            ) : undefined
          }
        />
        <Text tag="h3" role="heading" style={styles.heading}>
          {get('TYPE_OF_MISSION')}
        </Text>
        <View style={styles.types}>
          {typeTitles
            .filter(([type]) => type !== 'video_physical' || getInfo('BOOKING_VIDEO_PHYSICAL'))
            .map(([type, title]) => (
              <TypeCheckbox
                key={type}
                title={get(title)}
                isChosen={bookingTypes.includes(type)}
                onPress={() => toggleType(type)}
              />
            ))}
        </View>
      </FormBody>
    </DashboardContainer>
  );
}

const ClearLanguages = ({ onPress }: { onPress: () => void }) => (
  <View style={styles.end}>
    <PressArea
      removesEntry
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

type TypeCheckboxProps = { title: string; isChosen: boolean; onPress: () => void };

const TypeCheckbox = ({ title, isChosen, onPress }: TypeCheckboxProps) => (
  <PressArea
    role="checkbox"
    aria-checked={isChosen}
    onPress={onPress}
    style={[styles.checkbox, isChosen && styles.chosen, useIsLargeText() && styles.wholeRow]}
  >
    {isChosen && <Icon name="checkmark-sharp" size={18} color={theme.colors.primary} />}
    <Text style={[styles.checkboxTitle, isChosen && styles.strong]}>{title}</Text>
  </PressArea>
);

const styles = StyleSheet.create({
  page: { ...centeredContent, paddingBottom: 24 },
  top: { flexDirection: 'row', alignItems: 'center', paddingLeft: 20, paddingVertical: 8 },
  title: { flex: 1, color: colors.dusky, fontFamily: fonts.bold },
  close: { width: 56, height: 56, alignItems: 'center', justifyContent: 'center' },
  field: { paddingHorizontal: 20, paddingVertical: 12 },
  end: { flexDirection: 'row', alignItems: 'center' },
  clear: { width: 40, height: 36, alignItems: 'center', justifyContent: 'center' },
  heading: { paddingHorizontal: 20, paddingTop: 20, color: colors.darkGray },
  types: { flexDirection: 'row', flexWrap: 'wrap', gap: 10, paddingHorizontal: 20, paddingTop: 12 },
  checkbox: {
    flexBasis: '45%',
    flexGrow: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    minHeight: 52,
    padding: 10,
    gap: 6,
    borderWidth: 1.5,
    borderColor: 'transparent',
    borderRadius: 10,
    backgroundColor: colors.lightPrimary,
  },
  chosen: { borderColor: colors.primary, backgroundColor: colors.white },
  wholeRow: { flexBasis: '100%' },
  checkboxTitle: { flexShrink: 1, color: colors.dusky, textAlign: 'center' },
  strong: { color: colors.primary, fontFamily: fonts.bold },
});
