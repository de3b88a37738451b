import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  centeredContent,
  DashboardContainer,
  FormBody,
  FormButtons,
  Icon,
  MultiplePicker,
  PressArea,
  Text,
  useIsLargeText,
  Row,
  TextField,
} from '@/components';
import { AppStore } from '@/core/appStore';
import { getInfo } from '@/core/config';
import type { BookingTypeCode } from '@/core/constants';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { chooseLanguages } from '@/screens/booking-create/parts/choose';
import { useLoaded } from '@/store/kit/useLoaded';
import { useActions, useStore } from '@/store/kit/useStore';
import type { Language } from '@/store/languages/service';
import { user } from '@/store/user';
import { UserService } from '@/store/user/service';

type Filter = {
  customers: Colleague[];
  bookingNumber: string | null;
  language: Language[];
  /**
   * The same languages as in `language`: the requests read that field, and this form reads
   * `languages` when it opens again.
   */
  languages: Language[];
  bookingTypes: BookingTypeCode[];
};

type Props = {
  initialFilter?: Partial<Filter> | null;
  /** Called after the filter was set or cleared, to return to the list. */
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

const withDefaults = ({ customers, bookingNumber, languages, bookingTypes }: Partial<Filter>) => ({
  customers: customers ?? [myself()],
  bookingNumber: bookingNumber ?? null,
  languages: languages ?? [],
  bookingTypes: bookingTypes ?? [],
});

export function BookingFilter({ initialFilter, onFinish, hideCustomerField = false }: Props) {
  const [fields, setFields] = useState(() => withDefaults(initialFilter ?? {}));
  const { customers, bookingNumber, languages, bookingTypes } = fields;
  const update = (changes: Partial<typeof fields>) => setFields((now) => ({ ...now, ...changes }));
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
    setFields(withDefaults({}));
    setBookingUserViewPreference(null);
  };
  const toggle = (type: BookingTypeCode) =>
    update({
      bookingTypes: bookingTypes.includes(type)
        ? bookingTypes.filter((each) => each !== type)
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
        {seesColleagues && !hideCustomerField && (
          <UsersRow chosen={customers} onChoose={(chosen) => update({ customers: chosen })} />
        )}
        <View style={styles.field}>
          <TextField
            title={get('ENTER_BOOKING_NUMBER')}
            placeholderText=" "
            value={bookingNumber}
            onChangeText={(text) => update({ bookingNumber: text || null })}
            keyboardType="number-pad"
            returnKeyType="done"
          />
        </View>
        <Row
          title={get('SELECT_LANGUAGE')}
          value={summaryOf(languages.map(({ name }) => name))}
          onPress={() => chooseLanguages(languages, (chosen) => update({ languages: chosen }))}
          end={
            languages.length ? <ClearButton onPress={() => update({ languages: [] })} /> : undefined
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
      </FormBody>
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

type UsersRowProps = { chosen: Colleague[]; onChoose: (chosen: Colleague[]) => void };

/** The id of the option "All" in the list of colleagues. */
const ALL_COLLEAGUES = 99;

/** Chooses the colleagues whose bookings are shown. */
function UsersRow({ chosen, onChoose }: UsersRowProps) {
  const { data: department, failure, reload } = useLoaded(UserService.departmentCustomers);
  const [isOpen, setOpen] = useState(false);
  const me = myself();
  const others = department?.customers.filter(({ id }) => id !== me.value);
  const options: Colleague[] = others
    ? [
        { value: ALL_COLLEAGUES, label: get('ALL') },
        me,
        ...others.map(({ id, name }) => ({ value: id, label: name })),
      ]
    : [];
  return (
    <>
      <Row
        title={get('SELECT_USERS')}
        // An empty choice shows the bookings of all colleagues.
        value={summaryOf(chosen.map(({ label }) => label)) ?? get('ALL')}
        onPress={() => {
          if (failure) reload();
          setOpen(true);
        }}
      />
      <MultiplePicker
        visible={isOpen}
        title={get('CUSTOMERS')}
        options={options}
        initialValues={chosen}
        color={theme.colors.primary}
        callbackSelectedValues={(people) => {
          onChoose(people);
          setOpen(false);
        }}
        callbackCancel={() => setOpen(false)}
      />
    </>
  );
}

type TypeBoxProps = { title: string; isChosen: boolean; onPress: () => void };

/** The checkbox for a type of booking. Two fit side by side, unless the text is large. */
const TypeBox = ({ title, isChosen, onPress }: TypeBoxProps) => (
  <PressArea
    role="checkbox"
    aria-checked={isChosen}
    onPress={onPress}
    style={[styles.box, isChosen && styles.chosen, useIsLargeText() && styles.alone]}
  >
    {isChosen && <Icon name="checkmark-sharp" size={18} color={theme.colors.primary} />}
    <Text style={[styles.typeBoxTitle, isChosen && styles.strong]}>{title}</Text>
  </PressArea>
);

/** A user whose bookings can be shown. */
type Colleague = { value: number; label: string };

const myself = (): Colleague => ({
  value: AppStore.getState().user.userDetails!.id,
  label: get('MY_BOOKING'),
});

/** Shortens a list of names to the first one and the number of the others, such as "Arabic, +2". */
const summaryOf = ([first, ...others]: string[]): string | undefined =>
  others.length ? `${first}, +${others.length}` : first;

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
  box: {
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
  alone: { flexBasis: '100%' },
  typeBoxTitle: { flexShrink: 1, color: colors.dusky, textAlign: 'center' },
  strong: { color: colors.primary, fontFamily: fonts.bold },
});
