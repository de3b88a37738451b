import { useEffect, useEffectEvent, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import {
  centeredContent,
  LightBoxModal,
  PartFailure,
  SceneFrame,
  Spinner,
  useFileViewer,
} from '@/components';
import { acceptFromDetails, acceptSlot } from '@/screens/interpreter/offers/acceptOffer';
import { SlotSheet } from '@/screens/interpreter/offers/SlotSheet';
import type { Booking } from '@/store/bookings/records';
import { isOffer } from '@/store/bookings/rules';
import { useStore } from '@/store/kit/useStore';
import { CancelStep } from '../cancel/CancelBookingScreen';
import { useCancelSheet } from '../cancel/CancelSheet';
import { useCardDependencies } from '../card/cardTexts';
import { actionsFor } from './actions';
import { CheckInButton } from './CheckInButton';
import { detailsOf, type Details } from './details';
import { useNotDoneReason } from './NotDoneForm';
import { FactsCard } from './sections/FactsCard';
import { GroupCard } from './sections/GroupCard';
import { Header } from './sections/Header';
import {
  ConveyedMessageCard,
  ConveyFilesCard,
  MessagesCard,
  TranslationFilesCard,
} from './sections/fileCards';
import { MoreActions } from './sections/MoreActions';
import {
  AnswerButtons,
  ConveyButtons,
  EndButton,
  MissedButtons,
  TranslationButtons,
} from './sections/nextSteps';
import { Notices, TakenNotice } from './sections/notices';
import { Sections, type Section } from './sections/parts';
import { TravelCard } from './sections/TravelCard';
import { TypeCard } from './sections/TypeCard';
import { useBookingExtras } from './useBookingExtras';
import { useBookingRefresh, useLatestBooking } from './useDetails';

type Props = {
  booking: Booking;
  /**
   * True if the session ended while the customer was replacing this meeting with a message. After
   * the next sign-in, the details open with the form for the message.
   */
  isMessageUnsent?: boolean;
};

export function BookingDetails({ booking: opened, isMessageUnsent }: Props) {
  useCardDependencies();
  const booking = useLatestBooking(opened);
  const details = detailsOf(booking, useBookingExtras(booking, opened));
  const [areSlotsOpen, setSlotsOpen] = useState(false);
  const { askWhyNotConveyed, reasonForm } = useNotDoneReason();
  const { cancelInSteps, cancelSheet } = useCancelSheet();
  const resumeMessage = useEffectEvent(() => {
    if (isMessageUnsent) cancelInSteps(opened, CancelStep.message);
  });
  useEffect(() => resumeMessage(), []);
  const viewer = useFileViewer(booking);
  const isBusy = useStore(
    ({ bookings, user }) => bookings.loading || bookings.isPotentialLoading || user.loading,
  );
  const retryLoading = useBookingRefresh(booking.id);

  const actions = actionsFor(details, {
    showSlots: () => setSlotsOpen(true),
    askWhyNotConveyed,
    cancelInSteps,
    viewer,
  });
  const sectionProps = { details, actions };

  return (
    <>
      <SceneFrame
        title={details.isEmergency ? 'EMERGENCY' : 'BOOKING_DETAIL'}
        rightContainerStyle={styles.right}
        renderRightBarButtonItem={() => <CheckInButton details={details} />}
      >
        <ScrollView
          contentContainerStyle={styles.body}
          maintainVisibleContentPosition={keepScrollPosition}
        >
          <Sections of={[Header]} {...sectionProps} />
          {retryLoading && (
            <View style={styles.failure}>
              <PartFailure onRetry={retryLoading} />
            </View>
          )}
          {details.isOfAnother ? <TakenNotice /> : <Sections of={sections} {...sectionProps} />}
        </ScrollView>
        {!details.isOfAnother && <Sections of={nextSteps} {...sectionProps} />}
        <TimeSlots details={details} isOpen={areSlotsOpen} onClose={() => setSlotsOpen(false)} />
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

/** These buttons stay below the scrolling sections, so that they are always visible. */
const nextSteps: Section[] = [
  AnswerButtons,
  MissedButtons,
  ConveyButtons,
  TranslationButtons,
  EndButton,
];

/** Keeps the visible sections in place when another one appears above them. */
const keepScrollPosition = { minIndexForVisible: 0 };

/**
 * The details as an overlay over the current screen. Notifications and links open bookings in it.
 */
export const BookingDetailsModal = (props: { booking: Booking }) => (
  <LightBoxModal>
    <BookingDetails {...props} />
  </LightBoxModal>
);

type TimeSlotsProps = { details: Details; isOpen: boolean; onClose: () => void };

function TimeSlots({ details, isOpen, onClose }: TimeSlotsProps) {
  const { booking, isMissedBooking, isTranslator } = details;
  return (
    <SlotSheet
      isOpen={isOpen}
      onClose={onClose}
      booking={booking}
      isSelectable={isTranslator && isOffer(booking) && !isMissedBooking}
      onAccept={(slot, offer) =>
        acceptSlot(slot, offer, () => acceptFromDetails(offer, onClose), onClose)
      }
    />
  );
}

const styles = StyleSheet.create({
  right: { minWidth: 44, alignItems: 'flex-end', justifyContent: 'center' },
  body: { ...centeredContent, paddingBottom: 16 },
  failure: { paddingHorizontal: 20 },
});
