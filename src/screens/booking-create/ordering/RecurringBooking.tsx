import {
  chooseOne,
  chooseSome,
  DayRow,
  FieldAnchor,
  Row,
  Tags,
  useField,
  useIsMissing,
  type Option,
} from '@/components';
import { get, type TextKey } from '@/i18n';
import { DateRow } from '../parts/OrderRows';
import type { NewOrderForm } from './newOrder';
import {
  DayOptions,
  isByDates,
  MonthlyOptions,
  RecurringOptions,
  RepeatOptions,
  weekDays,
  WeeklyOptions,
  withDate,
  type Series,
} from './series';

export function RecurringBooking({ form }: { form: NewOrderForm }) {
  const series = useField(form, (fields) => fields.series);
  const { repeatOption, recurringOption } = series;
  const setSeries = (changes: Partial<Series>) =>
    form.set({ series: { ...form.get().series, ...changes } });
  return (
    <>
      <OptionRow
        title="REPEAT_OPTIONS"
        options={RepeatOptions()}
        selected={repeatOption}
        onSelect={(option) =>
          setSeries({
            repeatOption: option,
            recurringOption: option === 'weekly' ? 'days' : recurringOption,
          })
        }
      />
      {repeatOption === 'weekly' && (
        <OptionRow
          title="SELECT_WEEK"
          options={WeeklyOptions()}
          selected={series.weekly}
          onSelect={(weekly) => setSeries({ weekly })}
        />
      )}
      {repeatOption === 'monthly' && (
        <>
          <OptionRow
            title="SELECT_MONTH"
            options={MonthlyOptions()}
            selected={series.monthly}
            onSelect={(monthly) => setSeries({ monthly })}
          />
          <OptionRow
            title="SELECT_RECURRING_OPTION"
            options={RecurringOptions()}
            selected={recurringOption}
            onSelect={(option) => setSeries({ recurringOption: option })}
          />
        </>
      )}
      {repeatOption !== 'daily' &&
        (isByDates(series) ? (
          <DaysRow
            form={form}
            title="SELECT_DATE"
            options={DayOptions()}
            selectedIds={series.date}
            onSelect={(date) => setSeries({ date })}
          />
        ) : (
          <DaysRow
            form={form}
            title="SELECT_DAY"
            options={weekDays()}
            selectedIds={series.day}
            onSelect={(day) => setSeries({ day })}
          />
        ))}
      <DateRow
        form={form}
        title="START_ON_DATE"
        onChange={(day) => form.set({ ...withDate(day, form.get()), isDayChosen: true })}
      />
      <DayRow
        title={get('END_ON_DATE')}
        day={series.endOnDate}
        onChange={(endOnDate) => setSeries({ endOnDate })}
      />
    </>
  );
}

type OptionRowProps<Id extends string | number> = {
  title: TextKey;
  options: Option<Id>[];
  selected: Id;
  onSelect: (id: Id) => void;
};

const OptionRow = <Id extends string | number>({
  title,
  options,
  selected,
  onSelect,
}: OptionRowProps<Id>) => {
  const current = options.find(({ id }) => id === selected);
  return (
    <Row
      title={get(title)}
      value={current?.name}
      onPress={() => chooseOne(options, current, (chosen) => onSelect(chosen!.id))}
    />
  );
};

type DaysRowProps = {
  form: NewOrderForm;
  title: TextKey;
  options: Option<number>[];
  selectedIds: number[];
  onSelect: (ids: number[]) => void;
};

function DaysRow({ form, title, options, selectedIds, onSelect }: DaysRowProps) {
  const isMissing = useIsMissing(form, 'series');
  const selected = options.filter(({ id }) => selectedIds.includes(id));
  const select = (days: Option<number>[]) => onSelect(days.map(({ id }) => id));
  return (
    <FieldAnchor form={form} fields={['series']}>
      <Tags
        label={get(title)}
        isRequired
        isMissing={isMissing}
        options={selected}
        onPress={() => chooseSome(options, selected, select)}
        removeTags={(name) => select(selected.filter((day) => day.name !== name))}
      />
    </FieldAnchor>
  );
}
