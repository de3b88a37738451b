import { StyleSheet, View } from 'react-native';
import {
  chooseSome,
  DayRow,
  Icon,
  ListItem,
  lockedRowProps,
  MomentRow,
  FieldAnchor,
  PressArea,
  RadioButtonItem,
  RadioMark,
  Row,
  Tags,
  Text,
  useField,
  useIsMissing,
  useWriteDay,
} from '@/components';
import { askFirst } from '@/core/askFirst';
import { addMinutes, minutesOf } from '@/core/clockTimes';
import { BOOKING_DURATIONS } from '@/core/constants';
import { dayjs, clockOf, dayOf, momentAt } from '@/core/dates';
import { handleDuration } from '@/core/durationText';
import type { Id } from '@/core/http/endpoints';
import { theme } from '@/core/theme';
import { get, type TextKey } from '@/i18n';
import { showMessage } from '@/store/kit';
import { useStore } from '@/store/kit/useStore';
import type { Language } from '@/store/languages/service';
import {
  bookingTypes,
  chooseDuration,
  chooseLanguage,
  chooseLevels,
  countriesOf,
  type InterpreterPreferences,
} from './choose';
import type { OrderForm } from './order';

/*
 * The rows of an order form, one component for each field. All forms for orders share them. `title`
 * is a translation key. If the field is locked, the message names it by `lockedAs`, or else by
 * `title`.
 */

type Props = { form: OrderForm };
type Titled = Props & { title?: TextKey; lockedAs?: string };

/** The language with this id, once the languages have loaded. */
const useLanguageOf = (id: Id | null) =>
  useStore(({ languages }) =>
    languages.allLanguages.find((each) => String(each.id) === String(id)),
  );

/**
 * Changes the language. Removes the selected countries, which belong to the previous language, and
 * asks whether to keep the requested interpreters, who may not speak the new one.
 */
const setLanguage = (form: OrderForm, language: Language) => {
  const { languageId, specificTranslators } = form.get();
  if (String(language.id) === String(languageId)) return;
  form.set({ languageId: language.id, selectedCountries: [], specificTranslators: [] });
  if (!specificTranslators.length) return;
  const names = specificTranslators.map(({ name }) => name).join(', ');
  askFirst(get('REQUEST_FOR_NEW_LANGUAGE', { names, language: language.language }), () =>
    form.set({ specificTranslators }),
  );
};

export function LanguageRow({ form, title = 'LANGUAGE', note }: Titled & { note?: string }) {
  const id = useField(form, (fields) => fields.languageId);
  const language = useLanguageOf(id);
  const isMissing = useIsMissing(form, 'languageId');
  return (
    <FieldAnchor form={form} fields={['languageId']}>
      <Row
        isRequired
        isMissing={isMissing}
        note={isMissing ? undefined : note}
        title={get(title)}
        value={id === null ? undefined : (language?.language ?? 'Language Missing')}
        onPress={() => {
          if (form.warnIfLocked('LANGUAGE')) return;
          chooseLanguage(language, (chosen) => setLanguage(form, chosen));
        }}
      />
    </FieldAnchor>
  );
}

/**
 * The countries whose dialect the interpreter should speak, and whether that is required. Hidden
 * for languages without a list of countries.
 */
export function CountryPreferenceSelector({ form }: Props) {
  const language = useLanguageOf(useField(form, (fields) => fields.languageId));
  const countries = useField(form, (fields) => fields.selectedCountries);
  const strictness = useField(form, (fields) => fields.countries_required);
  const offered = countriesOf(language);
  if (!offered.length) return null;
  const set = (selectedCountries: typeof countries) => form.set({ selectedCountries });
  return (
    <>
      <Tags
        label={get('SELECT_COUNTRIES')}
        options={countries}
        onPress={() => form.warnIfLocked('SELECT_COUNTRIES') || chooseSome(offered, countries, set)}
        removeTags={(name) =>
          form.warnIfLocked('SELECT_COUNTRIES') ||
          set(countries.filter((each) => each.name !== name))
        }
      />
      {countries.length > 0 && (
        <View role="radiogroup" style={styles.strictness}>
          {strictnesses.map(({ value, title }) => (
            <RadioButtonItem
              key={value}
              id={value}
              item={value}
              title={get(title)}
              isChecked={strictness === value}
              onClickRadioButton={(countries_required) =>
                form.warnIfLocked('REASON_FOR_SELECTING_COUNTRIES') ||
                form.set({ countries_required })
              }
            />
          ))}
        </View>
      )}
    </>
  );
}

const strictnesses = [
  { value: 0, title: 'COUNTRY_NICE_TO_HAVE' },
  { value: 1, title: 'PREFERE_DIALECT_FOR_COUNTRY' },
] as const;

/** Gender and qualification levels. The row shows how many are selected. */
export const PreferencesRow = ({
  form,
  title = 'INTERPRETER',
  preferences,
}: Titled & { preferences: InterpreterPreferences }) => (
  <Row
    title={get(title)}
    value={preferences.genders.length + preferences.levelIds.length}
    onPress={() =>
      form.warnIfLocked('INTERPRETER_LEVELS') ||
      chooseLevels(preferences, (chosen) => form.set({ preferences: chosen }))
    }
  />
);

/** The booking type: by phone, on site or by video. */
export function TypeRows({ form }: Props) {
  const type = useField(form, (fields) => fields.type);
  const allowed = useStore(({ user }) => user.userDetails?.booking_types);
  return (
    <View role="radiogroup" aria-label={get('TYPE_OF_MISSION')} style={styles.types}>
      {bookingTypes(allowed ?? []).map(({ code, title, description }) => (
        <ListItem
          key={code}
          role="radio"
          checked={code === type}
          accessibilityLabel={get(title)}
          onPress={() => form.warnIfLocked('BOOKING_TYPE') || form.set({ type: code })}
          listItemContainerStyle={styles.type}
          rightComponentStyle={styles.end}
          renderLeftComponent={() => <RadioMark isSelected={code === type} />}
          renderTitleComponent={() => (
            <Text tag="h3" style={[styles.title, code === type && styles.chosen]}>
              {get(title)}
            </Text>
          )}
          renderRightComponent={
            description
              ? () => (
                  <PressArea
                    accessibilityLabel={`${get('INFORMATION')}, ${get(title)}`}
                    onPress={() => showMessage('warning', get(description), { title: get(title) })}
                    style={styles.info}
                  >
                    <Icon name="information-circle-outline" size={24} color={colors.primary} />
                  </PressArea>
                )
              : undefined
          }
        />
      ))}
    </View>
  );
}

type DayProps = Titled & Partial<Parameters<typeof DayRow>[0]>;

export function DateRow({ form, title = 'DATE', lockedAs = title, ...row }: DayProps) {
  const day = useField(form, (fields) => fields.dueDate);
  return (
    <FieldAnchor form={form} fields={['dueDate']}>
      <DayRow
        isRequired
        isMissing={useIsMissing(form, 'dueDate')}
        title={get(title)}
        day={day}
        onChange={(dueDate) => form.warnIfLocked(lockedAs) || form.set({ dueDate })}
        {...row}
        {...lockedRowProps(form, lockedAs)}
      />
    </FieldAnchor>
  );
}

type TimeProps = Titled & Partial<Parameters<typeof MomentRow>[0]>;

/** The start time. For a message, the time by which it has to be passed on. */
export function StartRow({ form, title = 'START_TIME', ...row }: TimeProps) {
  const day = useField(form, (fields) => fields.dueDate) || dayOf();
  const time = useField(form, (fields) => fields.startTime);
  return (
    <FieldAnchor form={form} fields={['startTime']}>
      <MomentRow
        isRequired
        isMissing={useIsMissing(form, 'startTime')}
        mode="time"
        title={get(title)}
        moment={time ? momentAt(day, clockOf(time)) : dayjs()}
        value={time && clockOf(time)}
        onChange={(startTime) => form.warnIfLocked(title) || form.set({ startTime })}
        {...row}
        {...lockedRowProps(form, title)}
      />
    </FieldAnchor>
  );
}

/** The end time, calculated from the duration. `onChange` gets the new end as "HH:mm". */
export function EndRow({
  form,
  onChange,
  ...row
}: TimeProps & { onChange: (time: string) => void }) {
  const writeDay = useWriteDay();
  const day = useField(form, (fields) => fields.dueDate) || dayOf();
  const start = clockOf(useField(form, (fields) => fields.startTime));
  const duration = useField(form, (fields) => fields.duration);
  // Calculate with clock times: daylight saving time may begin or end during the booking.
  const daysLater = Math.floor((minutesOf(start) + duration) / (24 * 60));
  const end = momentAt(day, addMinutes(duration, start)).add(daysLater, 'days');
  const length = [handleDuration(duration), daysLater > 0 && writeDay(end, 'dddd')];
  return (
    <MomentRow
      mode="time"
      title={get('END_TIME')}
      moment={end}
      note={
        duration > 0
          ? length.filter(Boolean).join(', ')
          : get('INPUT_END_TIME_MORE_THAN_START_TIME')
      }
      isWrong={duration <= 0}
      onChange={(time) => form.warnIfLocked('END_TIME') || onChange(time)}
      {...row}
      {...lockedRowProps(form, 'END_TIME')}
    />
  );
}

/** The duration, for immediate bookings. */
export function DurationRow({ form, title = 'DURATION' }: Titled) {
  const minutes = useField(form, (fields) => fields.duration);
  const preset = BOOKING_DURATIONS.find(({ value }) => value === minutes);
  return (
    <FieldAnchor form={form} fields={['duration']}>
      <Row
        isRequired
        isMissing={useIsMissing(form, 'duration')}
        title={get(title)}
        value={preset?.label ?? handleDuration(minutes)}
        onPress={() => chooseDuration(({ value }) => form.set({ duration: value }))}
      />
    </FieldAnchor>
  );
}

const { colors, fonts, borderColors } = theme;

const styles = StyleSheet.create({
  strictness: { paddingHorizontal: 12 },
  types: { paddingVertical: 4, borderBottomWidth: 1, borderBottomColor: borderColors.light },
  type: { minHeight: 46, paddingHorizontal: 16, paddingVertical: 2 },
  title: { color: colors.darkGray, fontFamily: fonts.regular },
  chosen: { color: colors.dusky, fontFamily: fonts.bold },
  // Aligns the icon with the arrows of the other rows, and leaves room for long German titles.
  end: { marginLeft: 0, marginRight: -10 },
  info: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
});
