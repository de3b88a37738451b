/*
 * Shows the overlay of an interpreter call at each step, both large and minimised. The overlay
 * gets no props, so each example puts the step it wants into a store: an entry of `states` goes
 * through `Screen` to `storeAt`, which lays it over the initial state. All the modules get empty
 * lists of sagas, so nothing moves the call on and each picture stays at its step.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';
import type { SipCall } from '@/platform/sip';
import { app } from '@/store/app';
import type { Booking } from '@/store/bookings/records';
import { createAppStore } from '@/store/kit';
import { languageLine, STEPS } from '@/store/languageLine';
import type { LanguageLineState } from '@/store/languageLine/state';
import { user } from '@/store/user';
import type { Example } from '.';
import { LanguageLineCallOverlay } from '../call';

/** Each example has its own store, because the store contains the step of the call. */
const storeAt = (line: Partial<LanguageLineState>) =>
  createAppStore([
    { ...app, sagas: [] },
    { ...user, sagas: [], state: { ...user.state, userDetails: { id: 101 } } },
    {
      ...languageLine,
      sagas: [],
      state: { ...languageLine.state, isOpenModal: true, bookingInfo: booking, ...line },
    },
  ]);

/**
 * `storeAt` stands above this line but reads it only when an example is rendered, after the whole
 * module has run.
 */
const booking: Booking = { id: 48120, type: 'phone', status_id: 1 };
/**
 * The same booking with an interpreter added, for the step after somebody has accepted.
 */
const accepted = {
  ...booking,
  assigned_translator: { translator_id: 201, name: 'Samira Haddad', mobile: '070-174 06 91' },
};
/**
 * Builds the state of a call on the partner's line. `more` is spread last and wins over the
 * defaults, so `{ speaker: true }` changes the speaker and leaves the rest.
 */
const callIn = (state: SipCall['state'], more?: Partial<SipCall>): Partial<LanguageLineState> => ({
  step: STEPS.INITIATE_LL_CALL,
  sipRecord: { username: '', host: '', secret: '', extension: '1740' },
  sipCall: { id: 1, state, lastStatusCode: null, speaker: false, muted: false, ...more },
});

const Screen = ({ line }: { line: Partial<LanguageLineState> }) => {
  // Built once per mounted example; a new store in each render would throw away its state. A later
  // change of `line` therefore has no effect.
  const [store] = useState(() => storeAt(line));
  return (
    <Provider store={store}>
      <SafeAreaProvider style={styles.screen}>
        <LanguageLineCallOverlay />
      </SafeAreaProvider>
    </Provider>
  );
};

/**
 * The keys become the titles of the examples. Each value names only what differs from `storeAt`:
 * the first one replaces the default booking with null and keeps the initial step.
 */
const states: Record<string, Partial<LanguageLineState>> = {
  'Creating the booking': { bookingInfo: null },
  "Waiting for the agency's interpreters": { step: STEPS.FINDING_INTERPRETER },
  'An interpreter has accepted': { step: STEPS.INTERNAL_INTERPRETER, bookingInfo: accepted },
  "Calling the partner's line": { step: STEPS.INITIATE_LL_CALL },
  Ringing: callIn('PJSIP_INV_STATE_EARLY'),
  'Connected, with the speaker on': callIn('PJSIP_INV_STATE_CONFIRMED', { speaker: true }),
  'The line was busy': callIn('PJSIP_INV_STATE_DISCONNECTED', {
    lastStatusCode: 'PJSIP_SC_BUSY_HERE',
  }),
};

/**
 * Each state yields two examples, so the seven states make fourteen.
 */
export default Object.entries(states).flatMap(([title, line]) => [
  { title, height: 680, render: () => <Screen line={line} /> },
  {
    title: `${title} (minimised)`,
    height: 90,
    // The flag is added after the state's own fields, so the step is the same as in the large
    // version.
    render: () => <Screen line={{ ...line, isMinimizedModal: true }} />,
  },
]) satisfies Example[];

/**
 * The clipping and the border keep the overlay inside the frame of its example.
 */
const styles = StyleSheet.create({
  screen: { flex: 1, overflow: 'hidden', borderWidth: 1, borderColor: '#e4e7ed' },
});
