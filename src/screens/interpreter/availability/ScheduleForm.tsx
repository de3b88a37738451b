import { useRef, useState, type Ref } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import {
  BottomSheet,
  CheckBox,
  centeredContent,
  createForm,
  FormBody,
  MomentRow,
  SceneFrame,
  Spinner,
  StrongButton,
  Text,
  useDraft,
  useField,
  useIsLargeText,
  type BottomSheetHandle,
} from '@/components';
import { askFirst } from '@/core/askFirst';
import { addMinutes } from '@/core/clockTimes';
import { dayjs, clockOf, dayOf, momentAt } from '@/core/dates';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { transformAvailableData } from '@/core/weeklySchedules';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { availableTime, scheduleBody, type ScheduleForm as Form } from '@/store/availableTime';
import { useActions, useStore } from '@/store/kit/useStore';
import {
  DayHours,
  overlapsOtherSlot,
  slotTypes,
  withDraft,
  type DayName,
  type Draft,
  type Slot,
} from './DayHours';

const warn = (text: string) => showAlert(get('APP_NAME'), text);

const newDraft = (day: DayName): Draft => {
  const start = clockOf(dayjs());
  return { day, start, end: addMinutes(60, start), types: [] };
};

const draftOf = (day: DayName, slots: Slot[], index: number): Draft => {
  const { start_time, end_time, booking_types } = slots[index];
  return {
    day,
    index,
    start: clockOf(start_time),
    end: clockOf(end_time),
    types: booking_types.map(String),
  };
};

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

  const fields = useField(form, (current) => current);
  const { start_date, end_date, translatorSchedule: week } = fields;
  const { set: change } = form;
  const changeDay = (name: DayName, changes: Partial<Form['translatorSchedule'][DayName]>) =>
    change({ translatorSchedule: { ...week, [name]: { ...week[name], ...changes } } });

  const openSheet = (next: Draft) => {
    setDraft(next);
    sheet.current?.open();
  };
  const addDraft = () => {
    const slots = week[draft.day].day_schedule;
    if (overlapsOtherSlot(slots, draft))
      return warn(
        draft.index === undefined ? 'Time is overlapping' : 'Time is overlapping with another slot',
      );
    changeDay(draft.day, { day_schedule: withDraft(slots, draft) });
    sheet.current?.close();
  };
  const removeSlot = (name: DayName, index: number) =>
    askFirst(
      get('REMOVE_ALERT'),
      () =>
        changeDay(name, {
          day_schedule: week[name].day_schedule.filter((_, at) => at !== index),
        }),
      { yes: get('OK'), no: get('CANCEL'), isDestructive: true },
    );

  const save = () => {
    if (end_date <= start_date) return warn(get('END_DATE_VALIDATION_CHECK'));
    const data = scheduleBody(fields);
    if (!Object.keys(data.translatorSchedule).length) return warn(get('TRANSLATOR_SCHEDULE_CHECK'));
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
            onEdit={(index) => openSheet(draftOf(name, week[name].day_schedule, index))}
            onRemove={(index) => removeSlot(name, index)}
          />
        ))}
      </FormBody>
      <HoursSheet
        ref={sheet}
        draft={draft}
        onChange={(changes) => setDraft((current) => ({ ...current, ...changes }))}
        onDone={addDraft}
      />
      <Spinner visible={isSaving} />
    </SceneFrame>
  );
}

type Props = {
  ref: Ref<BottomSheetHandle>;
  draft: Draft;
  onChange: (changes: Partial<Draft>) => void;
  onDone: () => void;
};

const toggled = (types: string[], code: string) =>
  types.includes(code) ? types.filter((type) => type !== code) : [...types, code];

/** The sheet in which the user enters the hours of a weekday and their booking types. */
function HoursSheet({ ref, draft, onChange, onDone }: Props) {
  const { height } = useWindowDimensions();
  const isLargeText = useIsLargeText();
  const { start, end, types } = draft;
  const [triedDraft, setTriedDraft] = useState<Draft>();
  const todayAt = (time: string) => momentAt(dayOf(), time);
  return (
    <BottomSheet
      ref={ref}
      label={get('AVAILABLE_TIME')}
      height={Math.min(height * 0.85, moderateScale(isLargeText ? 560 : 440))}
    >
      <ScrollView>
        <MomentRow
          mode="time"
          title={get('START_TIME')}
          value={start}
          moment={todayAt(start)}
          onChange={(time) => onChange({ start: time, end: addMinutes(60, time) })}
        />
        <MomentRow
          mode="time"
          title={get('END_TIME')}
          value={end}
          moment={todayAt(end)}
          onChange={(time) => onChange({ end: time })}
        />
        <Text tag="h3" role="heading" style={styles.heading}>
          {get('BOOKING_TYPES')}
        </Text>
        {triedDraft === draft && (
          <Text role="alert" style={styles.missing}>
            {get('STILL_MISSING')}
          </Text>
        )}
        <View style={styles.types}>
          {slotTypes().map(({ code, label }) => (
            <CheckBox
              key={code}
              isChecked={types.includes(code)}
              rightText={label}
              accessibilityLabel={label}
              textTag="h4"
              textStyle={styles.typeName}
              onClick={() => onChange({ types: toggled(types, code) })}
              style={[styles.type, isLargeText && styles.fullWidth]}
            />
          ))}
        </View>
      </ScrollView>
      <View style={styles.done}>
        <StrongButton
          noMargin
          title={get('ADD')}
          isReady={types.length > 0}
          onPress={() => (types.length ? onDone() : setTriedDraft(draft))}
        />
      </View>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  column: { ...centeredContent, paddingBottom: 24 },
  heading: {
    paddingTop: 16,
    paddingBottom: 4,
    paddingHorizontal: 20,
    color: theme.colors.dusky,
    fontFamily: theme.fonts.bold,
  },
  missing: { paddingHorizontal: 20, color: theme.textColor.danger, fontFamily: theme.fonts.medium },
  types: { flexDirection: 'row', flexWrap: 'wrap', paddingHorizontal: 20, paddingBottom: 8 },
  type: { width: '50%', minHeight: 44, paddingRight: 10 },
  typeName: { color: theme.colors.dusky },
  fullWidth: { width: '100%' },
  done: { paddingHorizontal: 20, paddingVertical: 10 },
});
