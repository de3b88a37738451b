import { useRef, useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import {
  type BottomSheetHandle,
  Button,
  SceneFrame,
  Spinner,
  SubmitBar,
  column,
} from '@/components';
import { askFirst } from '@/core/askFirst';
import { dayjs } from '@/core/dates';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { MomentRow } from '@/screens/booking-create/parts/Row';
import { clockOf, laterBy } from '@/screens/booking-create/parts/times';
import { availableTime } from '@/store/availableTime';
import type { ScheduleForm as Form } from '@/store/availableTime';
import { useActions, useStore } from '@/store/kit/useStore';
import { DayHours } from './DayHours';
import { bodyOf, isTaken, withDraft, type DayName, type Draft, type Slot } from './slots';
import { HoursSheet } from './HoursSheet';

const warn = (text: string) => showAlert(get('APP_NAME'), text);

const newDraft = (day: DayName): Draft => {
  const start = clockOf(dayjs());
  return { day, start, end: laterBy(60, start), types: [] };
};

const draftOf = (day: DayName, slots: Slot[], place: number): Draft => {
  const { start_time, end_time, booking_types } = slots[place];
  return {
    day,
    place,
    start: clockOf(start_time),
    end: clockOf(end_time),
    types: booking_types.map(String),
  };
};

/** A weekly schedule that an interpreter makes or changes; nothing of it counts until it is saved. */
export function ScheduleForm() {
  const { scheduleForm, isEditable, editableId, isSaving } = useStore(
    ({ availableTime: form }) => ({
      scheduleForm: form.scheduleForm,
      isEditable: form.isEditable,
      editableId: form.editableId,
      isSaving: form.loading,
    }),
  );
  const { addAvailableTime, updateAvailableTime } = useActions(availableTime);
  const [given, setGiven] = useState(scheduleForm);
  const [form, setForm] = useState(scheduleForm);
  const [draft, setDraft] = useState(() => newDraft('Monday'));
  const sheet = useRef<BottomSheetHandle>(null);
  if (given !== scheduleForm) {
    setGiven(scheduleForm);
    setForm(scheduleForm);
  }

  const { start_date, end_date, translatorSchedule: week } = form;
  const change = (changes: Partial<Form>) => setForm((held) => ({ ...held, ...changes }));
  const changeDay = (name: DayName, changes: Partial<Form['translatorSchedule'][DayName]>) =>
    change({ translatorSchedule: { ...week, [name]: { ...week[name], ...changes } } });

  const enter = (next: Draft) => {
    setDraft(next);
    sheet.current?.open();
  };
  const keepDraft = () => {
    const slots = week[draft.day].day_schedule;
    if (isTaken(slots, draft))
      return warn(
        draft.place === undefined ? 'Time is overlapping' : 'Time is overlapping with another slot',
      );
    changeDay(draft.day, { day_schedule: withDraft(slots, draft) });
    sheet.current?.close();
  };
  const removeSlot = (name: DayName, place: number) =>
    askFirst(
      get('REMOVE_ALERT'),
      () =>
        changeDay(name, {
          day_schedule: week[name].day_schedule.filter((_, at) => at !== place),
        }),
      { yes: get('OK'), no: get('CANCEL'), isDestructive: true },
    );

  const save = () => {
    if (end_date <= start_date) return warn(get('END_DATE_VALIDATION_CHECK'));
    const data = bodyOf(form);
    if (!Object.keys(data.translatorSchedule).length) return warn(get('TRANSLATOR_SCHEDULE_CHECK'));
    if (isEditable) updateAvailableTime({ id: editableId, data });
    else addAvailableTime(data);
  };

  return (
    <SceneFrame>
      <ScrollView contentContainerStyle={styles.column}>
        <MomentRow
          mode="date"
          title={get('START_DATE')}
          value={start_date}
          moment={dayjs(start_date)}
          onChange={(day) => change({ start_date: day })}
        />
        <MomentRow
          mode="date"
          title={get('END_DATE')}
          value={end_date}
          moment={dayjs(end_date)}
          onChange={(day) =>
            day > start_date ? change({ end_date: day }) : warn(get('END_DATE_VALIDATION_CHECK'))
          }
        />
        {(Object.keys(week) as DayName[]).map((name) => (
          <DayHours
            key={name}
            name={name}
            day={week[name]}
            onToggle={() => changeDay(name, { active: !week[name].active })}
            onAdd={() => enter(newDraft(name))}
            onEdit={(place) => enter(draftOf(name, week[name].day_schedule, place))}
            onRemove={(place) => removeSlot(name, place)}
          />
        ))}
      </ScrollView>
      <SubmitBar>
        <Button
          round
          noMargin
          size="large"
          textColor="light"
          title={get(isEditable ? 'UPDATE' : 'ADD')}
          disabled={isSaving}
          onPress={save}
        />
      </SubmitBar>
      <HoursSheet
        ref={sheet}
        draft={draft}
        onChange={(changes) => setDraft((held) => ({ ...held, ...changes }))}
        onDone={keepDraft}
      />
      <Spinner visible={isSaving} />
    </SceneFrame>
  );
}

const styles = StyleSheet.create({
  column: { ...column, paddingBottom: 24 },
});
