/*
 * Lays out a scrollable report in two parts: the facts of a booking, then a comment rendered as
 * HTML. The facts come partly from the issue itself and partly from the booking nested in it,
 * which may be missing. Each fact goes through `Entry`, which puts a translated label above the
 * value.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { centeredContent, Html, LightBoxModal, SceneFrame, Text } from '@/components';
import { bookingCustomer } from '@/core/bookingPeople';
import { clockTime } from '@/core/clockTimes';
import { splitTextFoVoiceOver } from '@/core/screenReaderTexts';
import { theme } from '@/core/theme';
import { get, type TextKey } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import { shownLanguage } from '@/store/languages/service';

/**
 * `booking_id` stands beside the optional `booking`, so the number can be shown even when the
 * booking itself is null.
 */
type Issue = {
  booking_id: number;
  created_at?: string | null;
  booking?: Booking | null;
};

/** The agency's report about a low rating. */
export function FeedbackOverview({ booking: issue, comment }: { booking: Issue; comment: string }) {
  // The prop is renamed to `issue` because the nested record takes the name `booking` from here
  // on.
  const { booking } = issue;
  // A missing booking, customer or department ends the chain early instead of throwing. The
  // department and company then show their labels with no value, and the duration is worked out
  // from 0.
  const department = booking && bookingCustomer(booking)?.customer_data?.department;
  return (
    <LightBoxModal>
      <SceneFrame>
        <ScrollView contentContainerStyle={styles.report}>
          <Text tag="h3" role="heading" style={styles.heading}>
            {get('BOOKING_DETAIL')}
          </Text>
          <Entry label="BOOKING_ID" spoken={splitTextFoVoiceOver(issue.booking_id)}>
            {issue.booking_id}
          </Entry>
          <Entry label="DATE_AND_TIME">{issue.created_at}</Entry>
          <Entry label="DEPARTMENT">{department?.name}</Entry>
          <Entry label="COMPANY">{department?.company?.name}</Entry>
          <Entry label="DURATION">{clockTime(booking?.duration ?? 0)}</Entry>
          <Entry label="LANGUAGE">{shownLanguage(booking?.language_name)}</Entry>
          <Text tag="h3" role="heading" style={styles.heading}>
            {get('COMMENTS')}
          </Text>
          <Html html={comment} style={styles.words} />
        </ScrollView>
      </SceneFrame>
    </LightBoxModal>
  );
}

/**
 * `spoken` replaces the visible text for screen readers; without it they read the value as shown.
 */
type EntryProps = { label: TextKey; children?: string | number | null; spoken?: string };

const Entry = ({ label, children, spoken }: EntryProps) => (
  <View>
    <Text style={styles.factLabel}>{`${get(label)}:`}</Text>
    <Text aria-label={spoken} style={styles.fact}>
      {children}
    </Text>
  </View>
);

/**
 * Must stand before `StyleSheet.create`, which reads these while the module loads. The components
 * above read `styles` only when they render.
 */
const { colors, fonts, textColor } = theme;

const styles = StyleSheet.create({
  report: { ...centeredContent, padding: 20, gap: 12 },
  heading: { marginTop: 8, color: colors.primary, fontFamily: fonts.bold },
  factLabel: { color: textColor.dark, fontFamily: fonts.bold },
  fact: { color: colors.dusky },
  words: { textAlign: 'center', color: textColor.dark },
});
