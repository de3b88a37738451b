import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { AutocompleteTags, Button, Text } from '@/components';
import { moderateScale } from '@/core/scaling';
import { get } from '@/i18n';
import { stepStyles } from './stepStyles';
import { useCancelled } from './useCancelled';

export type EmailTag = { name: string; email: string };

type Props = { onPressBack: () => void; onPressConfirm: (tags: EmailTag[]) => void };

const emailOf = ({ email }: EmailTag) => email;
const tagOf = (email: string): EmailTag => ({ name: email, email });

/** Asks who is told of the cancellation; those whom the booking names stand there already. */
export function EmailConfirmation({ onPressBack, onPressConfirm }: Props) {
  const { details } = useCancelled();
  const [added, setAdded] = useState<string[]>([]);
  const [removed, setRemoved] = useState<string[]>([]);

  const named = (details?.notification_types ?? [])
    .filter(({ type }) => type === 'email')
    .flatMap(({ recipient }) => recipient || []);
  // The booking's own may arrive after the first ones are typed.
  const known = [...new Set([...named, ...added])];
  const tags = known.filter((email) => !removed.includes(email)).map(tagOf);
  const change = (next: string[]) => {
    setAdded([...new Set([...added, ...next])]);
    setRemoved(known.filter((email) => !next.includes(email)));
  };

  return (
    <View style={stepStyles.step}>
      <Text tag="h3" role="heading" style={stepStyles.title}>
        {get('YOUR_BOOKING_WILL_BE_CANCELED')}
      </Text>
      <Text style={stepStyles.text}>{get('WHERE_WOULD_YOU_LIKE_TO_RECEIVE_BOOKING')}</Text>
      <ScrollView style={styles.emails} keyboardShouldPersistTaps="handled">
        <AutocompleteTags
          isMultiple
          scrollable
          name="email"
          stateName="emails"
          placeholder={get('EMAIL')}
          tags={tags}
          suggestions={known.map(tagOf)}
          labelExtractor={emailOf}
          onChangeTags={(next) => change(next.map(emailOf))}
          onAddNewTag={(email) => change([...tags.map(emailOf), email])}
          inputProps={{ autoCapitalize: 'none', autoCorrect: false }}
          customStyle={styles.field}
        />
      </ScrollView>
      <View style={stepStyles.sideBySide}>
        <Button
          block
          noMargin
          round
          title={get('BACK')}
          outline
          color="primary"
          onPress={onPressBack}
        />
        <Button
          block
          noMargin
          round
          title={get('CONFIRM')}
          color="primary"
          textColor="light"
          onPress={() => onPressConfirm(tags)}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  emails: { flexGrow: 0, maxHeight: moderateScale(70) },
  field: { marginBottom: 0, borderRadius: 10 },
});
