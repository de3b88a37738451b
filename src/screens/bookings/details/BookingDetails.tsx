import { useState } from 'react';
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
import { getInfo } from '@/core/appHelpers';
import { AppStore } from '@/core/appStore';
import { askFirst } from '@/core/askFirst';
import { BookingStatus, BookingType } from '@/core/constants';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { platform } from '@/platform/device';
import { openSettings } from '@/platform/links';
import { askLocationPermission, checkLocationPermission } from '@/platform/location';
import { acceptFromDetails, acceptSlot, SlotSheet } from '@/screens/interpreter/offers/accepting';
import type { Booking } from '@/store/bookings/records';
import { isOffer } from '@/store/bookings/rules';
import { useStore } from '@/store/kit/useStore';
import { user } from '@/store/user';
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

type BookingDetailsProps = {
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
  useCardDependencies();
  const booking = useLatestBooking(opened);
  const details = detailsOf(booking, useBookingExtras(booking), isPreviouslyAssign);
  const [isChoosingSlot, chooseSlot] = useState(false);
  const { askReason, reasonForm } = useNotDoneReason();
  const { cancelInSteps, cancelSheet } = useCancelSheet();
  const viewer = useFileViewer(booking);
  const isBusy = useStore(
    ({ bookings, user }) => bookings.loading || bookings.isPotentialLoading || user.loading,
  );
  const askAgain = useBookingRefresh(booking.id);

  const actions = actionsFor(details, {
    showSlots: () => chooseSlot(true),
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
          {askAgain && (
            <View style={styles.failure}>
              <PartFailure onRetry={askAgain} />
            </View>
          )}
          {details.isOfAnother ? <TakenNote /> : <Parts of={sections} {...both} />}
        </ScrollView>
        {!details.isOfAnother && <Parts of={nextSteps} {...both} />}
        <TimeSlots details={details} isOpen={isChoosingSlot} onClose={() => chooseSlot(false)} />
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

/** The same over whatever is shown, for a booking that a notification or a link has opened. */
export const BookingDetailsModal = ({ booking }: { booking: Booking }) => (
  <LightBoxModal>
    <BookingDetails booking={booking} />
  </LightBoxModal>
);

type Props = { details: Details; isOpen: boolean; onClose: () => void };

/** A flexible booking is accepted at one of the times that its customer offers. */
function TimeSlots({ details, isOpen, onClose }: Props) {
  const { booking, isGroupBooking, isMissedBooking, isTranslator } = details;
  return (
    <SlotSheet
      isOpen={isOpen}
      onClose={onClose}
      booking={booking}
      isSelectable={isTranslator && isOffer(booking) && !isMissedBooking}
      onAccept={(slot, offer) =>
        acceptSlot(slot, offer, () => acceptFromDetails(offer, isGroupBooking, onClose), onClose)
      }
    />
  );
}

/** For the interpreter who stands at the customer's door. */
function CheckInButton({ details }: { details: Details }) {
  const { booking, isTranslator, isOfAnother } = details;
  const isUnderWay =
    booking.status_id === BookingStatus.started && booking.type === BookingType.physical;
  if (!isTranslator || isOfAnother || !isUnderWay || !getInfo('CHECKIN')) return null;
  return (
    <PressArea onPress={() => checkIn(booking)} style={styles.button}>
      <Icon name="location-sharp" size={moderateScale(18)} color={theme.colors.white} />
      <Text style={styles.title}>Check-in</Text>
    </PressArea>
  );
}

const askForSettings = () =>
  askFirst(
    'We need access to use your current location so that the travel times between different jobs can be calculated.',
    () => void openSettings().catch(() => {}),
    { yes: 'Open Settings' },
  );

/** An iPhone asks by itself when the position is read. */
const mayLocate = async () =>
  platform === 'ios' ||
  (await checkLocationPermission('whenInUse')) === 'authorized' ||
  (await askLocationPermission('whenInUse')) === 'authorized';

async function proceedWithCheckIn({ id }: Booking) {
  if (await mayLocate())
    AppStore.dispatch(user.actions.saveCurrentCoordinates({ booking_id: id, manualSave: true }));
  else askForSettings();
}

/** Tells the agency that the interpreter has come to the place. */
function checkIn(booking: Booking) {
  if (!getInfo('CHECKIN')) return;
  askFirst(
    'Are you sure you want to check-in?',
    () => void proceedWithCheckIn(booking).catch(askForSettings),
  );
}

const styles = StyleSheet.create({
  right: { minWidth: 44, alignItems: 'flex-end', justifyContent: 'center' },
  body: { ...centeredContent, paddingBottom: 16 },
  failure: { paddingHorizontal: 20 },
  button: { flexDirection: 'row', alignItems: 'center', minHeight: 44, paddingRight: 12, gap: 4 },
  title: { color: theme.colors.white, fontFamily: theme.fonts.bold },
});
