/*
 * Edits the series of a recurring booking: its cadence, the days or dates it falls on, and its
 * first and last day. The whole series is one field of the form, so each row passes a partial
 * change to a shared set, which merges it into the current series. The cadence decides which rows
 * follow: weekly and monthly bring their own interval, and daily needs no days at all.
 */
import { get } from '@/i18n';
import { chooseOne, chooseSome } from '../parts/choose';
import { DayRow } from '../parts/DayRow';
import { useField } from '../parts/formRecord';
import type { Option } from '../parts/options';
import { Row } from '../parts/Row';
import { Tags } from '../parts/Tags';
import { isMissed, type OrderFormRecord } from './fields';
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

type ChoiceProps<Id extends string | number> = {
  /**
   * A translation key, not the text itself; ChoiceField looks it up.
   */
  title: string;
  choices: Option<Id>[];
  chosen: Id;
  onChosen: (id: Id) => void;
};

const ChoiceField = <Id extends string | number>({
  title,
  choices,
  chosen,
  onChosen,
}: ChoiceProps<Id>) => {
  // Undefined when no choice has the chosen id, and the row then shows no value. The sheet is
  // opened without canBeNone, which is what the non-null assertion on the choice relies on.
  const current = choices.find(({ id }) => id === chosen);
  return (
    <Row
      title={get(title)}
      value={current?.name}
      onPress={() => chooseOne(choices, current, (choice) => onChosen(choice!.id))}
    />
  );
};

/** How often a booking repeats, on which days, and from when until when. */
export function RecurringBooking({ form }: { form: OrderFormRecord }) {
  const series = useField(form, (fields) => fields.series);
  const isMissing = useField(form, (fields) => isMissed(fields, 'days'));
  // Merges into form.get() and not into the rendered series, so a sheet that was opened earlier
  // doesn't undo what changed since, such as a first day moved by keepUp.
  const set = (changes: Partial<Series>) =>
    form.set({ series: { ...form.get().series, ...changes } });

  // Going over to weekly also sets recurringOption to 'days', since the row that could change it
  // back appears for monthly alone.
  const { repeatOption, recurringOption } = series;
  const field = isByDates(series) ? 'date' : 'day';
  const days = field === 'date' ? DayOptions() : weekDays();
  // Filtering the offered days, and not mapping the stored ids, puts the tags in the order of the
  // offer, whatever order they were picked in.
  const chosen = days.filter(({ id }) => series[field].includes(id));
  // Writes the list in use, 'date' or 'day', and leaves the other one as it was.
  const choose = (list: Option<number>[]) => set({ [field]: list.map(({ id }) => id) });

  return (
    <>
      <ChoiceField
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
        <ChoiceField
          title="SELECT_WEEK"
          choices={WeeklyOptions()}
          chosen={series.weekly}
          onChosen={(weekly) => set({ weekly })}
        />
      )}
      {repeatOption === 'monthly' && (
        <>
          <ChoiceField
            title="SELECT_MONTH"
            choices={MonthlyOptions()}
            chosen={series.monthly}
            onChosen={(monthly) => set({ monthly })}
          />
          <ChoiceField
            title="SELECT_RECURRING_OPTION"
            choices={RecurringOptions()}
            chosen={recurringOption}
            onChosen={(by) => set({ recurringOption: by })}
          />
        </>
      )}
      {repeatOption !== 'daily' && (
        <Tags
          label={get(field === 'date' ? 'SELECT_DATE' : 'SELECT_DAY')}
          isRequired
          isMissing={isMissing}
          options={chosen}
          onPress={() => chooseSome(days, chosen, choose)}
          removeTags={(name) => choose(chosen.filter((day) => day.name !== name))}
        />
      )}
      <DayRow
        title={get('START_ON_DATE')}
        day={series.startOnDate}
        onChange={(startOnDate) => set({ startOnDate })}
      />
      <DayRow
        title={get('END_ON_DATE')}
        day={series.endOnDate}
        onChange={(endOnDate) => set({ endOnDate })}
      />
    </>
  );
}
