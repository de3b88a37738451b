/*
 * Draws three screens about the time of a session and the way to it. Entries live in component
 * state at most and are lost when the screen is unmounted: `SessionTime` keeps two times,
 * `EditEndTime` keeps just which of its two cards is shown, and `TransportAndExpenses` has no
 * state of its own. The buttons that save call `doNothing`, while "Cancel" and "Yes" leave through
 * `Router.pop`.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import {
  Button,
  centeredContent,
  FormButtons,
  FormScene,
  SceneFrame,
  Section,
  Text,
  TextInput,
} from '@/components';
import { dayjs } from '@/core/dates';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import { TimeField } from './fields';
import { QuestionCard, questionStyles } from './QuestionCard';

// These screens are mock-ups: nothing in the app opens them, and they save nothing.

const doNothing = () => {};

/**
 * Needs just the id, for the title. That title is finished text and not a text key, which
 * `FormScene` has to be told.
 */
export function SessionTime({ data }: { data: Pick<Booking, 'id'> }) {
  // The initialiser runs once, on mount, so both fields begin with the same minute and later
  // renders don't move them. The times share one object, so a change of one has to copy the other.
  const [times, setTimes] = useState(() => {
    const now = dayjs().format('HH:mm');
    return { start: now, end: now };
  });
  return (
    <FormScene
      title={`${get('BOOKING_ID')}: ${data.id}`}
      isTitleTranslationCode={false}
      footer={<FormButtons title="SAVE" onPress={doNothing} />}
    >
      <Section title={get('OTHER_TIME')}>
        <Text style={styles.intro}>{get('ENTER_START_END_TIME')}</Text>
        <TimeField
          label={get('START_TIME')}
          value={times.start}
          onChange={(start) => setTimes({ ...times, start })}
        />
        <TimeField
          label={get('END_TIME')}
          value={times.end}
          onChange={(end) => setTimes({ ...times, end })}
        />
      </Section>
    </FormScene>
  );
}

/**
 * Sample text for the cards. It is shown as it stands and never parsed.
 */
const end = '12.30';
const duration = '1.30';

export function EditEndTime() {
  // The confirmation comes first. "Edit" swaps the card in place, and no button swaps it back:
  // "Cancel" pops the whole scene.
  const [isEditing, setEditing] = useState(false);
  // Stands alone in the editing card but is nested in a sentence in the confirmation, where React
  // Native lays out both as one paragraph.
  const value = (text: string) => <Text style={questionStyles.value}>{text}</Text>;

  return isEditing ? (
    <QuestionCard
      label="Edit Time"
      answers={[
        { title: 'Cancel', onPress: Router.pop },
        { title: 'Save', onPress: doNothing },
      ]}
    >
      <Text style={questionStyles.text}>Current registered session time</Text>
      {value(end)}
      <Text style={questionStyles.text}>What time did the session end?</Text>
    </QuestionCard>
  ) : (
    <QuestionCard
      label="Confirmation"
      answers={[
        { title: 'Edit', onPress: () => setEditing(true) },
        { title: 'Yes', onPress: Router.pop },
      ]}
    >
      <Text style={questionStyles.text}>You ended the session at {value(end)}</Text>
      <Text style={questionStyles.text}>Total duration is {value(duration)}</Text>
      <Text style={questionStyles.text}>Is the end time correct?</Text>
    </QuestionCard>
  );
}

/**
 * The names serve as titles and as React keys, so they must differ.
 */
const modes = ['Car', 'Public Transport', 'Taxi'];

/**
 * The first mode is always drawn as the chosen one, by its index. The captions above the inputs
 * are separate texts, so the inputs repeat them as `aria-label` to have a name for screen readers.
 */
export const TransportAndExpenses = () => (
  <SceneFrame>
    <ScrollView contentContainerStyle={styles.page}>
      <Text tag="h3" role="heading" style={styles.text}>
        How did you get to the session address?
      </Text>
      {modes.map((name, index) => (
        <Button
          key={name}
          noMargin
          size="large"
          title={name}
          color={index === 0 ? 'lightPrimary' : 'light'}
          textColor={index === 0 ? 'primary' : 'dark'}
          containerStyle={index === 0 && styles.chosen}
        />
      ))}
      <Text tag="h3" role="heading" style={[styles.text, styles.secondHeading]}>
        Expense related to the transport
      </Text>
      <Text style={styles.text}>Expense Amount</Text>
      <View style={styles.row}>
        <View style={styles.field}>
          <TextInput type="placeholder" label="" borderColor="blue" aria-label="Expense Amount" />
        </View>
        <Text style={styles.text}>kr</Text>
      </View>
      <Text style={styles.text}>Description</Text>
      <TextInput
        type="placeholder"
        label=""
        multiline
        borderColor="blue"
        aria-label="Description"
      />
    </ScrollView>
  </SceneFrame>
);

const styles = StyleSheet.create({
  intro: { color: theme.colors.dusky },
  page: { ...centeredContent, padding: 16, gap: 10 },
  text: { color: theme.colors.primary },
  secondHeading: { marginTop: 16 },
  chosen: { borderWidth: 1, borderColor: theme.colors.primary },
  row: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  field: { flex: 1 },
});
