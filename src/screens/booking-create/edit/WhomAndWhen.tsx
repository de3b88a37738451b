/*
 * Shows the rows that edit a booking's language, time, type and interpreter levels. The rows read
 * their values from one shared form and write back with `form.set`, so a change in one row reaches
 * the others that use the same field. The language, date, time, type and interpreter handlers
 * first ask `form.refuses` and change nothing if it returns true. Immediate bookings get a
 * duration row in place of the times, alternative slots and type.
 */
import { getInfo, handleDuration } from '@/core/appHelpers';
import { askFirst } from '@/core/askFirst';
import { BookingStatus } from '@/core/constants';
import { get } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import { useStore } from '@/store/kit/useStore';
import { lockedRow } from '../details/form';
import { chooseDuration, chooseLanguage, chooseLevels } from '../parts/choose';
import { DayRow } from '../parts/DayRow';
import { useField } from '../parts/formRecord';
import { MomentRow } from '../parts/MomentRow';
import { Row } from '../parts/Row';
import { SlotList } from '../parts/SlotList';
import { TypeRows } from '../parts/TypeRows';
import { clockOf, laterBy, minutesBetween, momentAt } from '../parts/times';
import { useLanguage } from '../parts/useLanguage';
import { ownChoices, type EditForm } from './fields';

type Props = { booking: Booking; form: EditForm };

/**
 * In minutes, like the form's duration.
 */
const HOUR = 60;

/** Everything that decides who can take the booking. */
export const WhomAndWhen = (props: Props) => (
  <>
    <LanguageRow {...props} />
    {props.booking.is_immediate ? (
      <DurationRow {...props} />
    ) : (
      <>
        <Times {...props} />
        <Slots {...props} />
        <Type {...props} />
      </>
    )}
    <InterpreterRow {...props} />
  </>
);

/**
 * The form holds just the language's id, and the record with its name is looked up from that. If
 * the lookup finds nothing, the row shows a fixed text. A refused press doesn't open the picker.
 */
function LanguageRow({ form }: Props) {
  const id = useField(form, (fields) => fields.languageId);
  const language = useLanguage(id);
  return (
    <Row
      isRequired
      title={get('LANGUAGE')}
      value={language?.language ?? 'Language Missing'}
      onPress={() => {
        if (!form.refuses('LANGUAGE'))
          chooseLanguage(language, (chosen) =>
            // Countries belong to a language.
            form.set({ languageId: chosen.id, selectedCountries: [] }),
          );
      }}
    />
  );
}

/**
 * An immediate booking has no start or end row here, so its duration is chosen directly instead of
 * being worked out from an end time.
 */
function DurationRow({ form }: Props) {
  const duration = useField(form, (fields) => fields.duration);
  return (
    <Row
      isRequired
      title={get('DURATION')}
      value={handleDuration(duration)}
      onPress={() => chooseDuration(({ value }) => form.set({ duration: value }))}
    />
  );
}

function Times({ form }: Props) {
  const day = useField(form, (fields) => fields.dueDate);
  const start = useField(form, (fields) => fields.startTime);
  const duration = useField(form, (fields) => fields.duration);
  // The form stores no end time, just the start and the duration. A start of 13:00 with 90 minutes
  // shows 14:30 as the end.
  const end = laterBy(duration, clockOf(start));

  // The row reports a time without seconds, and the form stores it with them: 15:00 becomes
  // 15:00:00. The duration goes back to one hour, so the end row then shows 16:00, whatever it
  // showed before.
  const changeStart = (time: string) => {
    if (!form.refuses('START_TIME')) form.set({ startTime: `${time}:00`, duration: HOUR });
  };
  // Choosing the end that is already shown stops here, so it can't raise the question below.
  // Another end is saved as a duration: with a start of 13:00, 14:30 gives 90. If there are
  // alternative times, the new duration waits for the customer's OK, and the same `form.set` call
  // removes those times. On cancel, both stay as they were.
  const changeEnd = (time: string) => {
    if (form.refuses('END_TIME') || time === end) return;
    const changes = { duration: minutesBetween(clockOf(start), time) };
    if (!form.get().time_slots.length) return form.set(changes);
    askFirst(get('CHANGE_IN_DURATION_WARNING'), () => form.set({ ...changes, time_slots: [] }), {
      yes: get('OK'),
      no: get('CANCEL'),
    });
  };

  return (
    <>
      <DayRow
        title={get('DATE')}
        day={day}
        onChange={(dueDate) => form.refuses('DATE') || form.set({ dueDate })}
        {...lockedRow(form, 'DATE')}
      />
      <MomentRow
        mode="time"
        title={get('START_TIME')}
        moment={momentAt(day, clockOf(start))}
        onChange={changeStart}
        {...lockedRow(form, 'START_TIME')}
      />
      <MomentRow
        mode="time"
        title={get('END_TIME')}
        moment={momentAt(day, end)}
        note={handleDuration(duration)}
        onChange={changeEnd}
        {...lockedRow(form, 'END_TIME')}
      />
    </>
  );
}

/**
 * Once the booking is accepted, the list is fixed, and an empty one is left out altogether. Before
 * that, an empty list is still rendered. The booking's own day, time and duration are passed along
 * with the slots.
 */
function Slots({ booking, form }: Props) {
  const slots = useField(form, (fields) => fields.time_slots);
  const day = useField(form, (fields) => fields.dueDate);
  const start = useField(form, (fields) => fields.startTime);
  const duration = useField(form, (fields) => fields.duration);
  const isFixed = booking.status_id === BookingStatus.assigned;
  if (isFixed && !slots.length) return null;
  return (
    <SlotList
      slots={slots}
      own={{ day, time: clockOf(start), duration }}
      isFixed={isFixed}
      onChange={(time_slots) => form.set({ time_slots })}
    />
  );
}

/**
 * `form.set` runs only if `form.refuses` returns a falsy value.
 */
const Type = ({ form }: Props) => {
  const type = useField(form, (fields) => fields.type);
  return (
    <TypeRows
      type={type}
      onChoose={(chosen) => form.refuses('BOOKING_TYPE') || form.set({ type: chosen })}
    />
  );
};

function InterpreterRow({ booking, form }: Props) {
  const chosen = useField(form, (fields) => fields.translatorLevels);
  const levels = useStore(({ translators }) => translators.translatorLevels);
  // The form has no levels until the customer chooses some. Until then, the row counts the
  // booking's own choices, and the picker opens with them. Don't write these into the form just to
  // show them: `wishesOf` in change.ts takes a missing choice to mean that the booking's levels
  // stay. An empty choice is still a choice and shows 0.
  const current = chosen ?? ownChoices(booking, levels, getInfo('BOOK_SPECIFIC_LEVEL'));
  return (
    <Row
      title={get('INTERPRETER')}
      value={current.length}
      onPress={() => {
        if (!form.refuses('INTERPRETER_LEVELS'))
          chooseLevels(current, (translatorLevels) => form.set({ translatorLevels }));
      }}
    />
  );
}
