import {
  memo,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useRef,
  type ReactNode,
  type Ref,
} from 'react';
import { ScrollView, StyleSheet, useWindowDimensions } from 'react-native';
import {
  BottomSheet,
  PressArea,
  StrongButton,
  SubmitBar,
  Text,
  useField,
  useSceneEvent,
  type BottomSheetHandle,
} from '@/components';
import { withoutSeconds } from '@/core/clockTimes';
import { dayjs, clockOf } from '@/core/dates';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { availableTime, type AvailabilityQuery } from '@/store/availableTime';
import { useActions, useStore } from '@/store/kit/useStore';
import { genders, knownLevels } from '../parts/levels';
import type { NewOrderForm } from './newOrder';
import { usePreferences } from './Preferences';

/**
 * If no more days than these are left in the month, the form also requests the probabilities of
 * finding an interpreter in the next month.
 */
const LAST_DAYS = 6;

const monthsAround = (date: string) => {
  const end = dayjs(date).endOf('month');
  const isLate = !dayjs(date).isBefore(end.subtract(LAST_DAYS, 'days'), 'day');
  return {
    start_date: dayjs(date).startOf('month').format('YYYY-MM-DD'),
    end_date: (isLate ? dayjs(date).add(1, 'month').endOf('month') : end).format('YYYY-MM-DD'),
  };
};

/** The form that last requested free times: those in the store are for its order. */
let requestedBy: NewOrderForm | undefined;

const noFreeTimes = { dates: [], times: [] };

/**
 * The days and times at which interpreters are free, for the language, type and levels in the form.
 */
export const useAvailability = (form: NewOrderForm) => {
  const language = useField(form, (fields) => fields.languageId);
  const type = useField(form, (fields) => fields.type);
  const date = useField(form, (fields) => fields.dueDate);
  const preferences = usePreferences(form);
  const levels = knownLevels(preferences.levelIds);
  const ids = levels
    .filter(({ visible }) => visible)
    .map(({ id }) => `${id},`)
    .join('');
  const {
    resetDateTimeSlots,
    getTranslatorAvailableDates,
    getTranslatorAvailableTimeSlots,
    getAssignmentProbabilties,
  } = useActions(availableTime);

  const request = (send: (query: AvailabilityQuery) => void) => {
    if (language === null) return;
    requestedBy = form;
    send({ booking_type: type, from_language_id: language, translator_level_ids: ids });
  };
  const loadDates = () => request(getTranslatorAvailableDates);
  const loadTimes = () =>
    request((query) => {
      getTranslatorAvailableTimeSlots({ ...query, date });
      const selectedGenders = genders().filter(({ code }) => preferences.genders.includes(code));
      getAssignmentProbabilties({
        type,
        from_language_id: query.from_language_id,
        translator_level_ids: [...selectedGenders, ...levels],
        ...monthsAround(date),
      });
    });

  useEffect(() => void resetDateTimeSlots(), [form, resetDateTimeSlots]);
  const updateDates = useEffectEvent(loadDates);
  useEffect(() => updateDates(), [form, language, type, ids]);
  const updateTimes = useEffectEvent(loadTimes);
  useEffect(() => updateTimes(), [form, language, type, ids, date]);

  // Reload when the user returns: a form that covered this one, for example for a copied booking,
  // may have replaced the free times in the store.
  useSceneEvent('focus', () => {
    if (requestedBy === form) return;
    loadDates();
    loadTimes();
  });

  const free = useStore((state) => ({
    dates: state.availableTime.dates,
    times: state.availableTime.timeSlots,
  }));
  return requestedBy === form ? free : noFreeTimes;
};

type SheetProps = {
  ref: Ref<BottomSheetHandle>;
  form: NewOrderForm;
  times: { time: string; timeDiff: string }[];
  /** The selected time, "HH:mm". */
  chosen: string;
  onChoose: (time: string) => void;
  /** The usual time field, in which the customer can choose any other time. */
  children: ReactNode;
};

/** Offers times at which interpreters are free. */
export function TimesSheet({ ref, form, times, chosen, onChoose, children }: SheetProps) {
  const sheet = useRef<BottomSheetHandle>(null);
  const { height } = useWindowDimensions();
  const isComplete = useField(form, (fields) => form.missingIn(fields).length === 0);
  useImperativeHandle(ref, () => ({
    open: () => sheet.current?.open(),
    close: () => sheet.current?.close(),
  }));

  return (
    <BottomSheet ref={sheet} label={get('TRANSLATOR_AVAILABLITY')} height={height / 1.6}>
      {children}
      <Text tag="h3" style={styles.heading}>
        {get('TRANSLATOR_AVAILABLITY')}
      </Text>
      <ScrollView contentContainerStyle={styles.times}>
        {times.map(({ time, timeDiff }) => (
          <TimeSlotChip
            key={time}
            time={time}
            timeDiff={timeDiff}
            isActive={clockOf(time) === chosen}
            onPress={(picked) => onChoose(clockOf(picked))}
          />
        ))}
      </ScrollView>
      <SubmitBar>
        <StrongButton
          noMargin
          title={get('DONE')}
          isReady={isComplete}
          onPress={() => {
            // Mark the missing fields in the form, which is visible once this sheet has closed.
            if (!isComplete) form.setTried(true);
            sheet.current?.close();
          }}
        />
      </SubmitBar>
    </BottomSheet>
  );
}

type ChipProps = {
  /** "HH:mm:ss". */
  time: string;
  /**
   * For a start time: how long an interpreter is free from then on. For an end time: the duration
   * of the booking.
   */
  timeDiff: string;
  isActive: boolean;
  onPress: (time: string) => void;
};

/** A start or end time at which an interpreter is free. */
export const TimeSlotChip = memo(function TimeSlotChip({
  time,
  timeDiff,
  isActive,
  onPress,
}: ChipProps) {
  return (
    <PressArea
      role="radio"
      aria-checked={isActive}
      onPress={() => onPress(time)}
      style={[styles.chip, isActive && styles.active]}
    >
      <Text tag="h5" style={[styles.text, isActive && styles.onActive]}>
        {timeDiff}
      </Text>
      <Text tag="h3" style={[styles.text, isActive && styles.bold, isActive && styles.onActive]}>
        {withoutSeconds(time)}
      </Text>
    </PressArea>
  );
});

const { colors, fonts, textColor } = theme;

const styles = StyleSheet.create({
  heading: { padding: 20, paddingBottom: 8, color: colors.darkGray, fontFamily: fonts.medium },
  times: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: 8,
    paddingHorizontal: 20,
    paddingBottom: 12,
  },
  chip: {
    minHeight: 48,
    paddingHorizontal: 12,
    paddingVertical: 6,
    borderRadius: 8,
    borderWidth: 1,
    borderColor: colors.gray,
    alignItems: 'center',
    justifyContent: 'center',
  },
  active: { borderColor: colors.primary, backgroundColor: colors.primary },
  text: { color: textColor.dark, fontFamily: fonts.regular },
  bold: { fontFamily: fonts.bold },
  onActive: { color: colors.white },
});
