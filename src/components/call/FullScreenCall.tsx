/*
 * Fills the screen with a modal dialog that shows one of three panels: the accepted booking, the
 * phone call or the current waiting step. The `languageLine` slice of the store decides which one.
 * The dialog changes that slice in two ways: `setMinimized` hands over to the bar, and `reset`
 * closes an accepted booking for good. The focus hooks work on the outer view through the `layer`
 * ref.
 */
import { useEffect, useRef } from 'react';
import { ScrollView, StatusBar, StyleSheet, View, type HostInstance } from 'react-native';
import { moderateScale } from '@/core/scaling';
import { handleAccesability } from '@/core/screenReaderTexts';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import { useActions, useStore } from '@/store/kit/useStore';
import { languageLine, STEPS } from '@/store/languageLine';
import { StrongButton } from '../basics/actionButtons';
import { centeredFrame } from '../basics/centeredContent';
import { Icon } from '../basics/Icon';
import { PressArea } from '../basics/PressArea';
import { Text } from '../basics/Text';
import { moveFocus, useFocusTrap, useLabelFromHeading } from '../overlays/focus';
import { useEscapeKey } from '../overlays/keys';
import { useWindowInsets } from '../overlays/WindowInsets';
import { CallPanel } from './CallPanel';
import { SUCCESS_COLOR } from './callStyles';
import { Illustration } from './Illustration';
import { StepPanel } from './StepPanel';
import { steps } from './steps';

export const FullScreenCall = () => {
  // Select only these fields: another field, the remaining time, changes every second.
  const { step, bookingInfo, sipCall, sipRecord, voip } = useStore(({ languageLine: line }) => ({
    step: line.step,
    bookingInfo: line.bookingInfo,
    sipCall: line.sipCall,
    sipRecord: line.sipRecord,
    voip: line.voip,
  }));
  // Neither action takes part in choosing a panel directly: both change the store, and the
  // selector above then brings the result back.
  const { setMinimized, reset } = useActions(languageLine);
  const { top, bottom } = useWindowInsets();
  const layer = useRef<HostInstance>(null);
  // The button and the Escape key share this handler. It doesn't reset anything, so the search or
  // the call goes on behind the bar.
  const minimize = () => setMinimized(true);
  useEscapeKey(minimize);
  useFocusTrap(layer);
  useLabelFromHeading(layer);
  // Runs once after the first render, when `layer` already points to the view. The view's
  // `tabIndex` of -1 lets code focus it without making it a stop for the Tab key.
  useEffect(() => moveFocus(layer), []);

  // Acceptance is tested first, so it wins over a call that is still in the store. After that a
  // `sipCall` wins over the step: the waiting panel gives way as soon as a call exists.
  const isAccepted = step === STEPS.INTERNAL_INTERPRETER;
  // `steps` is only read when the booking isn't accepted, because that test narrows `step` to the
  // waiting steps. When a test fails, `note` is a boolean and not a text key, hence the `!!note`
  // below.
  const note = !isAccepted && !sipCall && steps[step].note;
  // The live region is the container around the panels and not each panel. It stays mounted while
  // its content changes, which screen readers need in order to announce the new text. The note
  // stands outside of the scroll view, so it remains visible while a tall panel scrolls.
  return (
    <View
      ref={layer}
      tabIndex={-1}
      role="dialog"
      accessibilityViewIsModal
      style={[styles.screen, { paddingTop: top, paddingBottom: bottom }]}
    >
      <StatusBar barStyle="dark-content" />
      <View style={centeredFrame}>
        <PressArea accessibilityLabel={get('MINIMIZE')} onPress={minimize} style={styles.minimize}>
          <Icon name="chevron-down" size={moderateScale(24)} color={theme.colors.dusky} />
        </PressArea>
      </View>
      <ScrollView contentContainerStyle={styles.page}>
        <View aria-live="polite" style={styles.panel}>
          {isAccepted ? (
            <AcceptedPanel booking={bookingInfo} onClose={reset} />
          ) : sipCall ? (
            <CallPanel call={sipCall} line={voip} calledParty={sipRecord?.extension} />
          ) : (
            <StepPanel step={step} bookingId={bookingInfo?.id} />
          )}
        </View>
      </ScrollView>
      {!!note && (
        <View style={styles.note}>
          <Icon name="information-circle" size={moderateScale(20)} color="#fff" />
          <Text fontSize={moderateScale(12)} style={styles.noteText}>
            {get(note)}
          </Text>
        </View>
      )}
    </View>
  );
};

/**
 * `onClose` receives the store's `reset`, which clears the booking and leaves no bar behind,
 * unlike minimizing.
 */
type Props = { booking: Booking | null; onClose: () => void };

/**
 * Shows the agency's own interpreter who has accepted the booking, and the number at which the
 * customer can call them.
 */
const AcceptedPanel = ({ booking, onClose }: Props) => {
  // The interpreter's details may be missing: without a name the text after the colon stays empty,
  // and without a mobile number its line is left out.
  const interpreter = booking?.assigned_translator;
  return (
    <>
      <Illustration>
        <Icon name="checkmark-circle" size={moderateScale(96)} color={SUCCESS_COLOR} />
      </Illustration>
      <View style={styles.texts}>
        <Text role="heading" fontSize={moderateScale(24)} style={styles.title}>
          {get('BOOKING_ACCEPTED')}
        </Text>
        <Line text={`#${booking?.id}`} />
        <Line text={`${get('INTERPRETER')}: ${interpreter?.name ?? ''}`} />
        {!!interpreter?.mobile && (
          <Line text={`${get('REACHABLE_BY_NUMBER')}: ${interpreter.mobile}`} />
        )}
      </View>
      <StrongButton title={get('OK')} onPress={onClose} containerStyle={styles.button} />
    </>
  );
};

/**
 * The screen shows the text unchanged, while screen readers get what `handleAccesability` makes of
 * it.
 */
const Line = ({ text }: { text: string }) => (
  <Text aria-label={handleAccesability(text)} fontSize={moderateScale(16)} style={styles.line}>
    {text}
  </Text>
);

/**
 * In `page`, `flexGrow: 1` stretches the scroll content to at least the height of the scroll view.
 * Without it, `justifyContent` would have no free space in which to centre a short panel; a taller
 * panel simply grows and scrolls.
 */
const styles = StyleSheet.create({
  screen: {
    ...StyleSheet.absoluteFill,
    backgroundColor: theme.colors.white,
    // Hide the focus ring: this view only has the focus so that the Tab key continues from here.
    outlineStyle: 'solid',
    outlineColor: 'transparent',
  },
  minimize: {
    width: moderateScale(48),
    height: moderateScale(48),
    margin: 16,
    borderRadius: moderateScale(24),
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#ededed',
  },
  page: { flexGrow: 1, justifyContent: 'center', paddingHorizontal: 20, paddingBottom: 60 },
  panel: { alignItems: 'center', gap: moderateScale(28) },
  note: {
    ...centeredFrame,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    marginBottom: moderateScale(20),
    paddingVertical: 12,
    paddingHorizontal: 16,
    borderRadius: moderateScale(4),
    backgroundColor: theme.colors.primary,
  },
  noteText: { flex: 1, color: theme.colors.white, textAlign: 'left' },
  texts: { alignItems: 'center', gap: 10 },
  title: { fontFamily: theme.fonts.bold, color: theme.colors.dusky, textAlign: 'center' },
  line: { color: theme.colors.ash, textAlign: 'center' },
  button: { width: '100%', maxWidth: 320 },
});
