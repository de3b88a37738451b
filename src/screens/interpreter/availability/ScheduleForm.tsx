import { useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import {
  centeredContent,
  createForm,
  FormBody,
  MomentRow,
  SceneFrame,
  Spinner,
  StrongButton,
  useDraft,
  useField,
  useWriteDay,
  type BottomSheetHandle,
} from '@/components';
import { askFirst } from '@/core/askFirst';
import { dayjs } from '@/core/dates';
import { transformAvailableData } from '@/core/weeklySchedules';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { availableTime } from '@/store/availableTime';
import {
  scheduleBody,
  weekdays,
  type ScheduleForm as Form,
} from '@/store/availableTime/scheduleForm';
import { useActions, useStore } from '@/store/kit/useStore';
import { DayHours } from './DayHours';
import { HoursSheet } from './HoursSheet';
import { newDraft, overlapsOtherSlot, toDraft, withDraft, type DayName, type Draft } from './slots';

const warn = (text: string) => showAlert(get('APP_NAME'), text);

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
  const { form } = useDraft(`schedule ${editableId}`, () => createForm(scheduleForm));
  const [draft, setDraft] = useState(() => newDraft('Monday'));
  const sheet = useRef<BottomSheetHandle>(null);
  const writeDay = useWriteDay();

  const fields = useField(form, (current) => current);
  const { start_date, end_date, translatorSchedule: week } = fields;
  const { set: change } = form;
  const changeDay = (name: DayName, changes: Partial<Form['translatorSchedule'][DayName]>) =>
    change({ translatorSchedule: { ...week, [name]: { ...week[name], ...changes } } });

  const openSheet = (next: Draft) => {
    setDraft(next);
    sheet.current?.open();
  };
  const saveDraft = () => {
    const slots = week[draft.day].day_schedule;
    if (overlapsOtherSlot(slots, draft))
      return warn(
        draft.index === undefined ? 'Time is overlapping' : 'Time is overlapping with another slot',
      );
    changeDay(draft.day, { day_schedule: withDraft(slots, draft) });
    sheet.current?.close();
  };
  const removeSlot = (name: DayName, index: number) => {
    const others = week[name].day_schedule.filter((_, position) => position !== index);
    askFirst(get('REMOVE_ALERT'), () => changeDay(name, { day_schedule: others }), {
      yes: get('OK'),
      no: get('CANCEL'),
      isDestructive: true,
    });
  };

  const save = () => {
    if (end_date <= start_date) return warn(get('END_DATE_VALIDATION_CHECK'));
    const data = scheduleBody(fields);
    if (!Object.keys(data.translatorSchedule).length) return warn(get('TRANSLATOR_SCHEDULE_CHECK'));
    const dayWithoutHours = weekdays.findIndex(
      (name) => week[name].active && !week[name].day_schedule.length,
    );
    if (dayWithoutHours >= 0) {
      const day = writeDay(dayjs().day(dayWithoutHours + 1), 'dddd');
      return warn(get('DAY_WITHOUT_HOURS', { day }));
    }
    if (!transformAvailableData([{ id: 0, ...data }]).length)
      return warn(get('SCHEDULE_WITHOUT_DAYS'));
    if (isEditable)
      updateAvailableTime({ shown: { ...scheduleForm, id: Number(editableId) }, data }, form.id);
    else addAvailableTime(data, form.id);
  };

  return (
    <SceneFrame isSending={isSaving}>
      <FormBody
        style={styles.column}
        buttons={
          <StrongButton
            noMargin
            title={get(isEditable ? 'UPDATE' : 'ADD')}
            disabled={isSaving}
            onPress={save}
          />
        }
      >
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
            onAdd={() => openSheet(newDraft(name))}
            onEdit={(index) => openSheet(toDraft(name, week[name].day_schedule, index))}
            onRemove={(index) => removeSlot(name, index)}
          />
        ))}
      </FormBody>
      <HoursSheet
        ref={sheet}
        draft={draft}
        onChange={(changes) => setDraft((current) => ({ ...current, ...changes }))}
        onDone={saveDraft}
      />
      <Spinner visible={isSaving} />
    </SceneFrame>
  );
}

const styles = StyleSheet.create({
  column: { ...centeredContent, paddingBottom: 24 },
});
