/*
 * Draws a fixed page in one scrolling column: a button for each means of transport, then an amount
 * with its currency and a description of several lines. It takes no props and holds no state, so
 * nothing chosen or typed here reaches other code.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { Button, SceneFrame, Text, TextInput, column } from '@/components';
import { theme } from '@/core/theme';

/**
 * The order decides the look: the button at place 0 gets the primary colours and the border, so
 * putting another name first would mark that one instead. The names also serve as React keys and
 * must differ.
 */
const means = ['Car', 'Public Transport', 'Taxi'];

/** A drawing of a form that nobody opens: journeys and expenses are told in forms of their own. */
export const TransportAndExpenses = () => (
  <SceneFrame>
    <ScrollView contentContainerStyle={styles.page}>
      <Text tag="h3" role="heading" style={styles.text}>
        How did you get to the session address?
      </Text>
      {means.map((name, place) => (
        <Button
          key={name}
          noMargin
          size="large"
          title={name}
          color={place === 0 ? 'lightPrimary' : 'light'}
          textColor={place === 0 ? 'primary' : 'dark'}
          containerStyle={place === 0 && styles.chosen}
        />
      ))}
      <Text tag="h3" role="heading" style={[styles.text, styles.next]}>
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

/**
 * `column` is spread first, so the padding and gap given here win over any it brings.
 */
const styles = StyleSheet.create({
  page: { ...column, padding: 16, gap: 10 },
  text: { color: theme.colors.primary },
  next: { marginTop: 16 },
  chosen: { borderWidth: 1, borderColor: theme.colors.primary },
  row: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  field: { flex: 1 },
});
