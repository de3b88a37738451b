import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import {
  Button,
  SceneFrame,
  LightBoxModal,
  PressArea,
  RadioMark,
  Spinner,
  Text,
  column,
} from '@/components';
import { AppStore } from '@/core/appStore';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { bookings } from '@/store/bookings';
import type { Acceptance } from '@/store/bookings/forms';
import type { Booking } from '@/store/bookings/records';
import { useStore } from '@/store/kit/useStore';
import { BookingInTheWay } from './BookingInTheWay';

type Answer = 'accepted' | 'rejected';

type Props = {
  /** What is to be accepted. */
  booking: Acceptance;
  /** What the interpreter would give up for it. */
  inTheWay?: Booking[] | null;
  title: string;
  message?: string;
  question: string;
  options: Record<Answer, string>;
};

/** Asks an interpreter what to do with an offer that clashes with jobs of their own. */
export function Confirmation({ booking, inTheWay, title, message, question, options }: Props) {
  const [answer, choose] = useState<Answer>();
  const isBusy = useStore(({ bookings }) => bookings.isPotentialLoading);
  const decide = () => {
    if (answer === 'rejected') Router.pop();
    else
      AppStore.dispatch(
        bookings.actions.acceptBooking({ ...booking, withdraw_other_bookings: true }),
      );
  };
  return (
    <LightBoxModal onEscape={Router.pop}>
      <SceneFrame title="CONFIRMATION" hideUrgentInfoBox>
        <ScrollView contentContainerStyle={styles.page}>
          <Text role="heading" tag="h3" style={styles.title}>
            {title}
          </Text>
          {!!message && <Text style={styles.message}>{message}</Text>}
          <View style={styles.bookings}>
            {inTheWay?.map((each) => (
              <BookingInTheWay key={each.id} booking={each} />
            ))}
          </View>
          <Text role="heading" tag="h3" style={[styles.title, styles.question]}>
            {question}
          </Text>
          <View role="radiogroup" aria-label={question} style={styles.options}>
            {(['accepted', 'rejected'] as const).map((option) => (
              <PressArea
                key={option}
                role="radio"
                aria-checked={answer === option}
                onPress={() => choose(option)}
                style={[styles.option, answer === option && styles.chosen]}
              >
                <RadioMark isSelected={answer === option} />
                <Text style={styles.optionText}>{options[option]}</Text>
              </PressArea>
            ))}
          </View>
        </ScrollView>
        <View style={styles.foot}>
          <Button
            round
            noMargin
            size="large"
            color="primary"
            textColor="light"
            title={get('OK')}
            disabled={!answer || isBusy}
            onPress={decide}
          />
        </View>
        <Spinner visible={isBusy} />
      </SceneFrame>
    </LightBoxModal>
  );
}

const styles = StyleSheet.create({
  page: { ...column, padding: 20, gap: 12 },
  title: { textAlign: 'center', color: theme.colors.primary, fontFamily: theme.fonts.bold },
  message: { textAlign: 'center', color: theme.textColor.dark },
  bookings: { marginTop: 4 },
  question: { marginTop: 12 },
  options: { gap: 10 },
  option: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 52,
    padding: 12,
    gap: 12,
    borderWidth: 1,
    borderRadius: 12,
    borderColor: theme.colors.grey,
  },
  chosen: { borderColor: theme.colors.primary, backgroundColor: theme.colors.lightPrimary },
  optionText: { flex: 1, color: theme.colors.dusky, fontFamily: theme.fonts.medium },
  // The answer stays in sight, however many jobs are in the way.
  foot: { ...column, paddingVertical: 12, paddingHorizontal: 20 },
});
