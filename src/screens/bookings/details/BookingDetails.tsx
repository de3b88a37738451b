import { useEffect, useEffectEvent, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import {
  centeredContent,
  Icon,
  LightBoxModal,
  PartFailure,
  PressArea,
  SceneFrame,
  Spinner,
  Text,
  useFileViewer,
} from '@/components';
import { AppStore } from '@/core/appStore';
import { askFirst } from '@/core/askFirst';
import { getInfo } from '@/core/config';
import { BookingStatus, BookingType } from '@/core/constants';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { platform } from '@/platform/device';
import { openSettings } from '@/platform/links';
import { askLocationPermission, checkLocationPermission } from '@/platform/location';
import { acceptFromDetails, acceptSlot } from '@/screens/interpreter/offers/acceptOffer';
import { SlotSheet } from '@/screens/interpreter/offers/SlotSheet';
import type { Booking } from '@/store/bookings/records';
import { isOffer } from '@/store/bookings/rules';
import { useStore } from '@/store/kit/useStore';
import { user } from '@/store/user';
import { CancelStep } from '../cancel/CancelBookingScreen';
import { useCancelSheet } from '../cancel/CancelSheet';
import { useCardDependencies } from '../card/bookingTexts';
import { actionsFor } from './actions';
import { detailsOf, type Details } from './details';
import { useNotDoneReason } from './NotDoneForm';
import {
  AnswerButtons,
  ConveyButtons,
  EndButton,
  MissedButtons,
  MoreActions,
  TranslationButtons,
} from './sections/buttons';
import { FactsCard } from './sections/FactsCard';
import { GroupCard } from './sections/GroupCard';
import { Header, Notices, TakenNote } from './sections/Header';
import {
  ConveyedMessageCard,
  ConveyFilesCard,
  MessagesCard,
  TranslationFilesCard,
} from './sections/fileCards';
import { Parts, type Section } from './sections/parts';
import { TravelCard, TypeCard } from './sections/TypeCard';
import { useBookingExtras, useBookingRefresh, useLatestBooking } from './useDetails';

type DetailsProps = {
  booking: Booking;
  /**
   * The user was signed out while they were writing the message that replaces this booking: open
   * its form again.
   */
  isMessageUnsent?: boolean;
};

/** All details of a booking, and everything that the user can do with it. */
export function BookingDetails({ booking: opened, isMessageUnsent }: DetailsProps) {
  useCardDependencies();
  const booking = useLatestBooking(opened);
  const details = detailsOf(booking, useBookingExtras(booking, opened));
  const [isChoosingSlot, setChoosingSlot] = useState(false);
  const { askReason, reasonForm } = useNotDoneReason();
  const { cancelInSteps, cancelSheet } = useCancelSheet();
  const resumeMessage = useEffectEvent(() => {
    if (isMessageUnsent) cancelInSteps(opened, CancelStep.message);
  });
  useEffect(() => resumeMessage(), []);
  const viewer = useFileViewer(booking);
  const isBusy = useStore(
    ({ bookings, user }) => bookings.loading || bookings.isPotentialLoading || user.loading,
  );
  const retry = useBookingRefresh(booking.id);

  const actions = actionsFor(details, {
    showSlots: () => setChoosingSlot(true),
    askReason,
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
          <Parts of={[Header]} {...sectionProps} />
          {retry && (
            <View style={styles.failure}>
              <PartFailure onRetry={retry} />
            </View>
          )}
          {details.isOfAnother ? <TakenNote /> : <Parts of={sections} {...sectionProps} />}
        </ScrollView>
        {!details.isOfAnother && <Parts of={nextSteps} {...sectionProps} />}
        <TimeSlots
          details={details}
          isOpen={isChoosingSlot}
          onClose={() => setChoosingSlot(false)}
        />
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

/**
 * The buttons for the next step. They stay below the scrolling sections, so that they are always
 * visible.
 */
const nextSteps: Section[] = [
  AnswerButtons,
  MissedButtons,
  ConveyButtons,
  TranslationButtons,
  EndButton,
];

/** Keeps the visible sections in place when another one appears above them. */
const keepScrollPosition = { minIndexForVisible: 0 };

/** The details in a modal, for a booking that a notification or link has opened. */
export const BookingDetailsModal = (props: { booking: Booking }) => (
  <LightBoxModal>
    <BookingDetails {...props} />
  </LightBoxModal>
);

type Props = { details: Details; isOpen: boolean; onClose: () => void };

/** The times of a flexible booking. An interpreter accepts the booking at one of them. */
function TimeSlots({ details, isOpen, onClose }: Props) {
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

/**
 * The button with which the interpreter reports their arrival. Only shown during a session on site.
 */
function CheckInButton({ details }: { details: Details }) {
  const { booking, isTranslator, isOfAnother } = details;
  const isInProgress =
    booking.status_id === BookingStatus.started && booking.type === BookingType.physical;
  if (!isTranslator || isOfAnother || !isInProgress || !getInfo('CHECKIN')) return null;
  return (
    <PressArea onPress={() => checkIn(booking)} style={styles.button}>
      <Icon name="location-sharp" size={moderateScale(18)} color={theme.colors.white} />
      <Text style={styles.title}>Check-in</Text>
    </PressArea>
  );
}

const offerSettings = () =>
  askFirst(
    'We need access to use your current location so that the travel times between different jobs can be calculated.',
    () => void openSettings().catch(() => {}),
    { yes: 'Open Settings' },
  );

/**
 * Asks for access to the location if necessary. iOS does so by itself when the position is read.
 */
const hasLocationPermission = async () =>
  platform === 'ios' ||
  (await checkLocationPermission('whenInUse')) === 'authorized' ||
  (await askLocationPermission('whenInUse')) === 'authorized';

async function proceedWithCheckIn({ id }: Booking) {
  if (await hasLocationPermission())
    AppStore.dispatch(user.actions.saveCurrentCoordinates({ booking_id: id, manualSave: true }));
  else offerSettings();
}

/** Reports to the agency that the interpreter has arrived. */
function checkIn(booking: Booking) {
  if (!getInfo('CHECKIN')) return;
  askFirst(
    'Are you sure you want to check-in?',
    () => void proceedWithCheckIn(booking).catch(offerSettings),
  );
}

const styles = StyleSheet.create({
  right: { minWidth: 44, alignItems: 'flex-end', justifyContent: 'center' },
  body: { ...centeredContent, paddingBottom: 16 },
  failure: { paddingHorizontal: 20 },
  button: { flexDirection: 'row', alignItems: 'center', minHeight: 44, paddingRight: 12, gap: 4 },
  title: { color: theme.colors.white, fontFamily: theme.fonts.bold },
});
