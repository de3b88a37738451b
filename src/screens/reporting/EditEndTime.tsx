import { useState } from 'react';
import { Text } from '@/components';
import { Router } from '@/core/router';
import { QuestionCard, questionStyles } from './QuestionCard';

const end = '12.30';
const duration = '1.30';

const nothing = () => {};

/** When a session ended, as a drawing of what could be asked: no screen opens it, and its times are made up. */
export function EditEndTime() {
  const [isEditing, setEditing] = useState(false);
  const value = (text: string) => <Text style={questionStyles.value}>{text}</Text>;

  return isEditing ? (
    <QuestionCard
      label="Edit Time"
      answers={[
        { title: 'Cancel', onPress: Router.pop },
        { title: 'Save', onPress: nothing },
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
