import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import {
  centeredContent,
  DialogCard,
  Fact,
  Html,
  Icon,
  LightBoxModal,
  QuietButton,
  RecordList,
  SceneFrame,
  Text,
  useDismiss,
  useLoadOnReturn,
} from '@/components';
import { bookingCustomer } from '@/core/bookingPeople';
import { clockTime } from '@/core/clockTimes';
import { splitTextFoVoiceOver } from '@/core/screenReaderTexts';
import { theme } from '@/core/theme';
import { get, type TextKey } from '@/i18n';
import { FeedbackTile, RatingMark } from '@/screens/bookings/card';
import { dueMoment, shorten } from '@/screens/bookings/card/bookingTexts';
import type { Booking, Review } from '@/store/bookings/records';
import { FeedbackService, type ReceivedFeedback } from '@/store/feedbacks';
import { shownLanguage } from '@/store/languages/service';

const renderFeedback = (item: ReceivedFeedback) => (
  <FeedbackTile booking={item.booking} item={item} />
);
const noFeedback: ReceivedFeedback[] = [];

/** The feedback that the user has received, newest first. */
export function Feedbacks() {
  const [received, setReceived] = useState(noFeedback);
  const [isLoading, setLoading] = useState(true);
  const [failure, setFailure] = useState('');
  const load = () =>
    FeedbackService.allFeedbacks()
      .then(({ feedback }) => {
        setReceived(feedback);
        setFailure('');
      })
      .catch(() => setFailure(get('NETWORK_ERROR')))
      .then(() => setLoading(false));
  useLoadOnReturn(['feedbacks'], () => void load());
  const refresh = () => {
    setLoading(true);
    void load();
  };
  return (
    <SceneFrame>
      <RecordList
        items={received}
        renderItem={renderFeedback}
        isLoading={isLoading}
        onRefresh={refresh}
        error={failure}
        emptyText={get('NO_DATA')}
        emptyIcon="star-outline"
      />
    </SceneFrame>
  );
}

type ViewProps = { booking: Booking; feedback: Review; isCustomer?: boolean | null };

/** One received feedback with its full comment. */
export function FeedbackView({ booking, feedback, isCustomer }: ViewProps) {
  const dismiss = useDismiss();
  const close = () => dismiss();
  const { rating, comment, review_from, review_from_id } = feedback;
  const type = booking.type ?? '';
  return (
    <DialogCard onLeave={close}>
      <View style={styles.top}>
        <Text
          tag="h3"
          role="heading"
          aria-label={splitTextFoVoiceOver(booking.id)}
          style={styles.number}
        >
          {booking.id}
        </Text>
        <RatingMark rating={rating} />
      </View>
      <Fact label={get('LANGUAGE')}>{shorten(shownLanguage(booking.language_name), 35)}</Fact>
      <Fact label={get('DUE')}>{dueMoment(booking)?.format('DD MMM YYYY HH:mm')}</Fact>
      {isCustomer && (
        <Fact label={get('TO')} color={PERSON}>
          {shorten(`${review_from?.name ?? ''} (${review_from_id})`, 35)}
        </Fact>
      )}
      <Fact label={get('TYPE')}>{type.charAt(0).toUpperCase() + type.slice(1)}</Fact>
      {!!comment && (
        <View style={styles.quote}>
          <Icon name="chatbox-ellipses-outline" size={22} color={theme.colors.gray} />
          <Text style={styles.comment}>{comment}</Text>
        </View>
      )}
      <View style={styles.bottom}>
        <QuietButton size="default" title={get('CLOSE')} onPress={close} />
      </View>
    </DialogCard>
  );
}

/** The agency's record of a problem with a booking. */
type Issue = {
  booking_id: number;
  created_at?: string | null;
  booking?: Booking | null;
};

/** Shows the agency's report about a feedback. */
export function FeedbackOverview({ booking: issue, comment }: { booking: Issue; comment: string }) {
  const { booking } = issue;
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

type EntryProps = { label: TextKey; children?: string | number | null; spoken?: string };

const Entry = ({ label, children, spoken }: EntryProps) => (
  <View>
    <Text style={styles.factLabel}>{`${get(label)}:`}</Text>
    <Text aria-label={spoken} style={styles.fact}>
      {children}
    </Text>
  </View>
);

const PERSON = '#3a74ba';
const { colors, fonts, textColor } = theme;

const styles = StyleSheet.create({
  top: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  number: { color: colors.primary, fontFamily: fonts.bold },
  quote: {
    flexDirection: 'row',
    gap: 10,
    marginTop: 8,
    padding: 14,
    borderRadius: 10,
    backgroundColor: colors.lightGrey,
  },
  comment: { flex: 1, color: colors.dusky },
  bottom: { alignItems: 'flex-end' },
  report: { ...centeredContent, padding: 20, gap: 12 },
  heading: { marginTop: 8, color: colors.primary, fontFamily: fonts.bold },
  factLabel: { color: textColor.dark, fontFamily: fonts.bold },
  fact: { color: colors.dusky },
  words: { textAlign: 'center', color: textColor.dark },
});
