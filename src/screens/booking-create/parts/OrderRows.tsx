import {
  DayRow,
  FieldAnchor,
  lockedRowProps,
  MomentRow,
  Row,
  useField,
  useIsMissing,
  useWriteDay,
} from '@/components';
import { handleDuration } from '@/core/durationText';
import { askFirst } from '@/core/askFirst';
import { addMinutes, minutesOf } from '@/core/clockTimes';
import { BOOKING_DURATIONS } from '@/core/constants';
import { clockOf, dayjs, dayOf, momentAt } from '@/core/dates';
import type { Id } from '@/core/http/endpoints';
import { get, type TextKey } from '@/i18n';
import { useStore } from '@/store/kit/useStore';
import type { Language } from '@/store/languages/service';
import { chooseDuration, chooseLanguage, chooseLevels } from './choose';
import { preferenceNames, type InterpreterPreferences } from './levels';
import type { OrderForm } from './order';

type Props = { form: OrderForm; title?: TextKey };

export const useLanguage = (id: Id | null) =>
  useStore(({ languages }) =>
    languages.allLanguages.find((language) => String(language.id) === String(id)),
  );

/**
 * Changes the language, and removes the countries of the previous one. The requested interpreters
 * may not speak the new language: asks whether to keep them.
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

export function LanguageRow({ form, title = 'LANGUAGE', note }: Props & { note?: string }) {
  const id = useField(form, (fields) => fields.languageId);
  const language = useLanguage(id);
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

type PreferencesProps = Props & { preferences: InterpreterPreferences };

export function PreferencesRow({ form, title = 'INTERPRETER', preferences }: PreferencesProps) {
  // Re-render when the names of the levels have loaded.
  useStore(({ translators }) => translators.translatorLevels);
  return (
    <Row
      title={get(title)}
      value={preferences.genders.length + preferences.levelIds.length}
      note={preferenceNames(preferences).join(', ')}
      onPress={() => {
        if (form.warnIfLocked('INTERPRETER_LEVELS')) return;
        chooseLevels(preferences, (chosen) => form.set({ preferences: chosen }));
      }}
    />
  );
}

type DateProps = Props &
  Partial<Parameters<typeof DayRow>[0]> & {
    /** The name of the field in the warning that it can't be changed any more. */
    lockedAs?: string;
  };

export function DateRow({ form, title = 'DATE', lockedAs = title, ...row }: DateProps) {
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

type TimeProps = Props & Partial<Parameters<typeof MomentRow>[0]>;

/** The start time, or the deadline of a message or translation. */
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

type EndProps = TimeProps & {
  /** Called with the new end time, "HH:mm". */
  onChange: (time: string) => void;
};

export function EndRow({ form, onChange, ...row }: EndProps) {
  const writeDay = useWriteDay();
  const day = useField(form, (fields) => fields.dueDate) || dayOf();
  const start = clockOf(useField(form, (fields) => fields.startTime));
  const duration = useField(form, (fields) => fields.duration);
  // Calculate with clock times: daylight saving time may begin or end during the booking.
  const daysLater = Math.floor((minutesOf(start) + duration) / (24 * 60));
  const end = momentAt(day, addMinutes(duration, start)).add(daysLater, 'days');
  const weekday = daysLater > 0 ? `, ${writeDay(end, 'dddd')}` : '';
  const isValid = duration > 0;
  return (
    <MomentRow
      mode="time"
      title={get('END_TIME')}
      moment={end}
      note={
        isValid ? handleDuration(duration) + weekday : get('INPUT_END_TIME_MORE_THAN_START_TIME')
      }
      isWrong={!isValid}
      onChange={(time) => form.warnIfLocked('END_TIME') || onChange(time)}
      {...row}
      {...lockedRowProps(form, 'END_TIME')}
    />
  );
}

export function DurationRow({ form, title = 'DURATION' }: Props) {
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
