import { useRef, useState } from 'react';
import { StyleSheet, View, type LayoutChangeEvent } from 'react-native';
import {
  chooseOne,
  chooseSome,
  DayRow,
  MonthGrid,
  FieldAnchor,
  QuietButton,
  Row,
  TagChip,
  TagInputStyles,
  Tags,
  TrashButton,
  useField,
  useIsMissing,
  type MarkedDates,
  type Option,
} from '@/components';
import { dayOf } from '@/core/dates';
import { theme } from '@/core/theme';
import { get, type TextKey } from '@/i18n';
import { DateRow } from '../parts/OrderRows';
import { withDate, type NewOrderForm } from './newOrder';
import {
  DayOptions,
  isByDates,
  MonthlyOptions,
  RecurringOptions,
  RepeatOptions,
  weekDays,
  WeeklyOptions,
  type Series,
} from './series';

type OptionRowProps<Id extends string | number> = {
  title: TextKey;
  choices: Option<Id>[];
  chosen: Id;
  onChosen: (id: Id) => void;
};

const OptionRow = <Id extends string | number>({
  title,
  choices,
  chosen,
  onChosen,
}: OptionRowProps<Id>) => {
  const current = choices.find(({ id }) => id === chosen);
  return (
    <Row
      title={get(title)}
      value={current?.name}
      onPress={() => chooseOne(choices, current, (choice) => onChosen(choice!.id))}
    />
  );
};

/** How often a booking repeats, on which days, and its first and last date. */
export function RecurringBooking({ form }: { form: NewOrderForm }) {
  const series = useField(form, (fields) => fields.series);
  const isMissing = useIsMissing(form, 'series');
  const set = (changes: Partial<Series>) =>
    form.set({ series: { ...form.get().series, ...changes } });

  const { repeatOption, recurringOption } = series;
  const field = isByDates(series) ? 'date' : 'day';
  const days = field === 'date' ? DayOptions() : weekDays();
  const chosen = days.filter(({ id }) => series[field].includes(id));
  const choose = (list: Option<number>[]) => set({ [field]: list.map(({ id }) => id) });

  return (
    <>
      <OptionRow
        title="REPEAT_OPTIONS"
        choices={RepeatOptions()}
        chosen={repeatOption}
        onChosen={(cadence) =>
          set({
            repeatOption: cadence,
            recurringOption: cadence === 'weekly' ? 'days' : recurringOption,
          })
        }
      />
      {repeatOption === 'weekly' && (
        <OptionRow
          title="SELECT_WEEK"
          choices={WeeklyOptions()}
          chosen={series.weekly}
          onChosen={(weekly) => set({ weekly })}
        />
      )}
      {repeatOption === 'monthly' && (
        <>
          <OptionRow
            title="SELECT_MONTH"
            choices={MonthlyOptions()}
            chosen={series.monthly}
            onChosen={(monthly) => set({ monthly })}
          />
          <OptionRow
            title="SELECT_RECURRING_OPTION"
            choices={RecurringOptions()}
            chosen={recurringOption}
            onChosen={(by) => set({ recurringOption: by })}
          />
        </>
      )}
      {repeatOption !== 'daily' && (
        <FieldAnchor form={form} fields={['series']}>
          <Tags
            label={get(field === 'date' ? 'SELECT_DATE' : 'SELECT_DAY')}
            isRequired
            isMissing={isMissing}
            options={chosen}
            onPress={() => chooseSome(days, chosen, choose)}
            removeTags={(name) => choose(chosen.filter((day) => day.name !== name))}
          />
        </FieldAnchor>
      )}
      <DateRow
        form={form}
        title="START_ON_DATE"
        onChange={(day) => form.set({ ...withDate(day, form.get()), isDayChosen: true })}
      />
      <DayRow
        title={get('END_ON_DATE')}
        day={series.endOnDate}
        onChange={(endOnDate) => set({ endOnDate })}
      />
    </>
  );
}

type ExcludedProps = {
  form: NewOrderForm;
  /** Called with the calendar's position when it opens, so that the page can scroll there. */
  onCalendar?: (top: number) => void;
};

/** The dates that a series skips. */
export function ExcludedDates({ form, onCalendar }: ExcludedProps) {
  const days = useField(form, (fields) => fields.excludedRecurringDates);
  const [isOpen, setOpen] = useState(false);
  const hasScrolled = useRef(false);
  const open = () => {
    hasScrolled.current = false;
    setOpen(true);
  };
  const scrollToCalendar = ({ nativeEvent }: LayoutChangeEvent) => {
    if (!hasScrolled.current) onCalendar?.(nativeEvent.layout.y);
    hasScrolled.current = true;
  };
  const set = (excludedRecurringDates: string[]) => form.set({ excludedRecurringDates });
  if (isOpen)
    return (
      <View onLayout={scrollToCalendar}>
        <ExcludedDatesCalendar
          excludedRecurringDates={days}
          handleExcludedDates={set}
          onClose={() => setOpen(false)}
        />
      </View>
    );
  return (
    <>
      <Row
        title={get('EXCLUDED_RECURRING_DATES')}
        value={days.length || undefined}
        onPress={open}
      />
      {days.length > 0 && (
        <View style={[TagInputStyles.tagContainer, styles.days]}>
          {days.map((day) => (
            <TagChip
              key={day}
              label={day}
              onPress={() => set(days.filter((each) => each !== day))}
            />
          ))}
          <TrashButton name={get('EXCLUDED_RECURRING_DATES')} onPress={() => set([])} />
        </View>
      )}
    </>
  );
}

type CalendarProps = {
  /** "YYYY-MM-DD". */
  excludedRecurringDates: string[];
  /**
   * Called at every tap, and not only on "OK", so that an order always excludes the marked dates.
   */
  handleExcludedDates: (days: string[]) => void;
  onClose: () => void;
};

const mark: MarkedDates[string] = {
  selected: true,
  marked: true,
  customStyles: {
    container: { backgroundColor: theme.colors.primary },
    text: { color: theme.colors.white },
  },
};

/** The calendar in which the skipped dates are marked. */
export function ExcludedDatesCalendar({
  excludedRecurringDates: days,
  handleExcludedDates,
  onClose,
}: CalendarProps) {
  const toggle = (day: string) =>
    handleExcludedDates(
      days.includes(day) ? days.filter((each) => each !== day) : [...days, day].sort(),
    );
  return (
    <View>
      <MonthGrid
        markedDates={Object.fromEntries(days.map((day) => [day, mark]))}
        minimumDate={dayOf()}
        onPressDay={toggle}
      />
      <QuietButton size="small" title={get('OK')} onPress={onClose} containerStyle={styles.done} />
    </View>
  );
}

const styles = StyleSheet.create({
  days: { paddingHorizontal: 20, paddingBottom: 12 },
  done: { marginHorizontal: 20, marginVertical: 12 },
});
