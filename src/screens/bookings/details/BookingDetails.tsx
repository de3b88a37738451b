import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { SceneFrame, Spinner, column, useFileViewer } from '@/components';
import { theme } from '@/core/theme';
import type { Booking } from '@/store/bookings/records';
import { useStore } from '@/store/kit/useStore';
import { useCancelSheet } from '../cancel/CancelSheet';
import { useGrounds } from '../card/useGrounds';
import { actionsFor } from './actions';
import { CheckInButton } from './CheckInButton';
import { detailsOf } from './details';
import { AnswerButtons } from './sections/AnswerButtons';
import { ConveyButtons } from './sections/ConveyButtons';
import { ConveyedMessageCard } from './sections/ConveyedMessageCard';
import { ConveyFilesCard } from './sections/ConveyFilesCard';
import { EndButton } from './sections/EndButton';
import { FactsCard } from './sections/FactsCard';
import { GroupCard } from './sections/GroupCard';
import { Header } from './sections/Header';
import { MessagesCard } from './sections/MessagesCard';
import { MissedButtons } from './sections/MissedButtons';
import { MoreActions } from './sections/MoreActions';
import { Notices } from './sections/Notices';
import { Parts } from './sections/Parts';
import type { Section } from './sections/props';
import { TakenNote } from './sections/TakenNote';
import { TranslationButtons } from './sections/TranslationButtons';
import { TranslationFilesCard } from './sections/TranslationFilesCard';
import { TravelCard } from './sections/TravelCard';
import { TypeCard } from './sections/TypeCard';
import { TimeSlots } from './TimeSlots';
import { useExtras } from './useExtras';
import { useLoading } from './useLoading';
import { useNotDoneReason } from './useNotDoneReason';
import { useRecord } from './useRecord';

export type BookingDetailsProps = {
  booking: Booking;
  /** The interpreter had it before it was changed. */
  isPreviouslyAssign?: boolean;
};

/** One booking, whole: what there is to know, and what to do next. */
export function BookingDetails(props: BookingDetailsProps) {
  // Nothing that was chosen or typed for one booking may pass to the next.
  return <OneBooking key={props.booking.id} {...props} />;
}

function OneBooking({ booking: opened, isPreviouslyAssign }: BookingDetailsProps) {
  useGrounds();
  const booking = useRecord(opened);
  const details = detailsOf(booking, useExtras(opened), isPreviouslyAssign);
  const [isChoosingSlot, chooseSlot] = useState(false);
  const { askReason, reasonForm } = useNotDoneReason();
  const { cancelInSteps, cancelSheet } = useCancelSheet();
  const viewer = useFileViewer(booking);
  const isBusy = useStore(
    ({ bookings, user }) => bookings.loading || bookings.isPotentialLoading || user.loading,
  );
  useLoading(booking.id);

  const actions = actionsFor(details, {
    showSlots: chooseSlot,
    askReason,
    cancelInSteps,
    viewer,
  });
  const both = { details, actions };

  return (
    <>
      <SceneFrame
        title={details.isEmergency ? 'EMERGENCY' : 'BOOKING_DETAIL'}
        rightContainerStyle={styles.right}
        renderRightBarButtonItem={() => <CheckInButton details={details} />}
      >
        <ScrollView contentContainerStyle={styles.body} maintainVisibleContentPosition={keepPlace}>
          <Parts of={[Header]} {...both} />
          {details.isOfAnother ? <TakenNote /> : <Parts of={sections} {...both} />}
        </ScrollView>
        {!details.isOfAnother && (
          <View style={styles.next}>
            <Parts of={nextSteps} {...both} />
          </View>
        )}
        <TimeSlots {...both} isOpen={isChoosingSlot} onClose={() => chooseSlot(false)} />
        <Spinner visible={isBusy || viewer.isOpening} />
      </SceneFrame>
      {reasonForm}
      {cancelSheet}
    </>
  );
}

const sections: Section[] = [
  Notices,
  TypeCard,
  GroupCard,
  TravelCard,
  MessagesCard,
  ConveyedMessageCard,
  FactsCard,
  ConveyFilesCard,
  TranslationFilesCard,
  MoreActions,
];

/** What is next to do stays in sight, however long the rest. */
const nextSteps: Section[] = [
  AnswerButtons,
  MissedButtons,
  ConveyButtons,
  TranslationButtons,
  EndButton,
];

/** Who has read on stays at that place when something comes above it. */
const keepPlace = { minIndexForVisible: 0 };

const styles = StyleSheet.create({
  right: { minWidth: 44, alignItems: 'flex-end', justifyContent: 'center' },
  body: { ...column, paddingBottom: 16 },
  next: {
    ...column,
    backgroundColor: theme.colors.white,
  },
});
