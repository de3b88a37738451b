/*
 * Fills the frame with the current state of an immediate phone booking. The store decides which
 * panel is drawn: the accepted booking comes first, then a phone call, then the step under way.
 * Leaving goes two ways: minimizing only changes the form of the overlay, while closing the
 * accepted panel resets the booking's state. The layer acts as a dialog, so it also takes the
 * focus and answers the Escape key.
 */
import { useEffect, useRef } from 'react';
import { ScrollView, StatusBar, StyleSheet, View, type HostInstance } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { useActions, useStore } from '@/store/kit/useStore';
import { languageLine, STEPS } from '@/store/languageLine';
import { Icon } from '../Icon';
import { moveFocus } from '../moveFocus';
import { PressArea } from '../PressArea';
import { Text } from '../Text';
import { useEscapeKey } from '../useEscapeKey';
import { useHeldFocus } from '../useHeldFocus';
import { AcceptedPanel } from './AcceptedPanel';
import { CallPanel } from './CallPanel';
import { StepPanel } from './StepPanel';
import { steps } from './steps';

/** Covers the frame, until the customer wants to see the app again. */
export const FullForm = () => {
  // Not the time that is left, which changes every second and isn't shown.
  const { step, bookingInfo, sipCall, sipRecord, voip } = useStore(({ languageLine: line }) => ({
    step: line.step,
    bookingInfo: line.bookingInfo,
    sipCall: line.sipCall,
    sipRecord: line.sipRecord,
    voip: line.voip,
  }));
  // `reset` is handed only to the accepted panel; the other panels can't end the booking through
  // it.
  const { setMinimized, reset } = useActions(languageLine);
  // The form reaches to the edges of its frame, so the insets become padding that keeps its
  // content clear of bars and notches.
  const { top, bottom } = useSafeAreaInsets();
  // Shared by both focus helpers. Its view has a `tabIndex` of -1, so code can focus it though the
  // Tab key passes it by.
  const layer = useRef<HostInstance>(null);
  const minimize = () => setMinimized(true);
  useEscapeKey(minimize);
  useHeldFocus(layer);
  // Runs once for each mount, so a change of panel doesn't move the focus. Coming back from the
  // bar mounts the form anew and moves it again.
  useEffect(() => moveFocus(layer), []);

  // Tested before `sipCall`, so an accepted booking is shown even if a call is still in the store.
  const isAccepted = step === STEPS.INTERNAL_INTERPRETER;
  // A note belongs to a step, so it shows only together with `StepPanel`. Otherwise this is false,
  // or undefined for a step without one.
  const note = !isAccepted && !sipCall && steps[step].note;
  return (
    <View
      ref={layer}
      tabIndex={-1}
      role="dialog"
      accessibilityViewIsModal
      style={[styles.form, { paddingTop: top, paddingBottom: bottom }]}
    >
      <StatusBar barStyle="dark-content" />
      <PressArea accessibilityLabel={get('MINIMIZE')} onPress={minimize} style={styles.minimize}>
        <Icon name="chevron-down" size={moderateScale(24)} color={theme.colors.dusky} />
      </PressArea>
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
 * `flexGrow` lets the page fill the height, so short content stands in the middle and long content
 * scrolls.
 */
const styles = StyleSheet.create({
  form: {
    ...StyleSheet.absoluteFill,
    backgroundColor: theme.colors.white,
    // Has the focus only so that keys go on from here.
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
});
