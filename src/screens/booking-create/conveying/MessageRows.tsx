/*
 * Draws the rows that describe a message: language, text, instructions, date, time and the phone
 * number to call. Each row reads its value from the shared form and writes back to it, so no value
 * is passed upwards. Rows outside a `Group` record their vertical position in `form.places`
 * themselves. Before a language, date or time is changed, `form.refuses` is asked, and a refusal
 * leaves the old value in place.
 */
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { dayjs } from '@/core/dates';
import { get } from '@/i18n';
import { TypedField } from '../details/Field';
import { lockedRow, useIsMissing } from '../details/form';
import { Group } from '../details/Group';
import { chooseLanguage } from '../parts/choose';
import { DayRow } from '../parts/DayRow';
import { useField } from '../parts/formRecord';
import { MomentRow } from '../parts/MomentRow';
import { Row } from '../parts/Row';
import { clockOf, dayOf, momentAt } from '../parts/times';
import { useLanguage } from '../parts/useLanguage';
import type { MessageForm } from './fields';

type Props = { form: MessageForm };

/** What is to be said, in which language, by when and to whom. */
export const MessageRows = ({ form, children }: Props & { children?: ReactNode }) => (
  <>
    <LanguageRow form={form} />
    <Group form={form} holds={['conveyMessage']}>
      <TypedField
        multiline
        isRequired
        form={form}
        field="conveyMessage"
        title={get('MESSAGE_TO_BE_CONVEYED')}
        placeholderText={get('WRITE_MESSAGE')}
        lockedAs="MESSAGE_TO_BE_CONVEYED"
      />
      <TypedField
        multiline
        form={form}
        field="conveyInstructions"
        title={get('OTHER_INSTRUCTIONS_TO_INTERPRETER')}
        placeholderText={get('WRITE_OTHER_INSTRUCTIONS')}
      />
      {children}
    </Group>
    <View
      onLayout={({ nativeEvent }) => {
        // Date and time share one wrapper, so both fields get the same position.
        for (const field of ['dueDate', 'startTime']) form.places.set(field, nativeEvent.layout.y);
      }}
    >
      <DueRows form={form} />
    </View>
    <Group form={form} holds={['phoneNumber']}>
      <TypedField
        isRequired
        form={form}
        field="phoneNumber"
        title={get('PATIENT_PHONE')}
        placeholderText="073 00 00 000"
        keyboardType="phone-pad"
      />
    </Group>
  </>
);

/**
 * An unset language leaves the row empty, whereas an id that can't be resolved to a name shows
 * "Language Missing", so the two cases stay distinct.
 */
function LanguageRow({ form }: Props) {
  const id = useField(form, (fields) => fields.languageId);
  const isMissing = useIsMissing(form, 'languageId');
  const language = useLanguage(id);
  return (
    <View onLayout={({ nativeEvent }) => form.places.set('languageId', nativeEvent.layout.y)}>
      <Row
        isRequired
        isMissing={isMissing}
        title={get('LANGUAGE')}
        value={id === null ? undefined : (language?.language ?? 'Language Missing')}
        onPress={() => {
          // The check comes before the list opens, so the user doesn't choose a language that
          // would then be turned down.
          if (!form.refuses('LANGUAGE'))
            chooseLanguage(language, (chosen) => form.set({ languageId: chosen.id }));
        }}
      />
    </View>
  );
}

/**
 * `useIsMissing` is a hook although it is called among the props. Both rows must stay
 * unconditional, or the order of hooks would change between renders. The picker yields hours and
 * minutes, and seconds are appended: "10:30" is stored as "10:30:00". If no time is set, the
 * picker opens at the present moment but the row stays blank. If a time is set without a day,
 * `dayOf()` supplies the day.
 */
function DueRows({ form }: Props) {
  const day = useField(form, (fields) => fields.dueDate);
  const time = useField(form, (fields) => fields.startTime);
  return (
    <>
      <DayRow
        isRequired
        isMissing={useIsMissing(form, 'dueDate')}
        title={get('CONVEY_DATE')}
        day={day}
        onChange={(dueDate) => form.refuses('DATE') || form.set({ dueDate })}
        {...lockedRow(form, 'DATE')}
      />
      <MomentRow
        isRequired
        isMissing={useIsMissing(form, 'startTime')}
        mode="time"
        title={get('TIME')}
        moment={time ? momentAt(day ?? dayOf(), clockOf(time)) : dayjs()}
        value={time ? clockOf(time) : ''}
        onChange={(chosen) => form.refuses('TIME') || form.set({ startTime: `${chosen}:00` })}
        {...lockedRow(form, 'TIME')}
      />
    </>
  );
}
