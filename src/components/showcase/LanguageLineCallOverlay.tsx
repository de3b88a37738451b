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
import type { Piece } from '.';
import { LanguageLineCallOverlay } from '../call';

/** A store of its own, so that each piece stands at its own step. */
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

const booking: Booking = { id: 48120, type: 'phone', status_id: 1 };
const accepted = {
  ...booking,
  assigned_translator: { translator_id: 201, name: 'Samira Haddad', mobile: '070-174 06 91' },
};
const callIn = (state: SipCall['state'], more?: Partial<SipCall>): Partial<LanguageLineState> => ({
  step: STEPS.INITIATE_LL_CALL,
  sipRecord: { username: '', host: '', secret: '', extension: '1740' },
  sipCall: { id: 1, state, lastStatusCode: null, speaker: false, muted: false, ...more },
});

const Screen = ({ line }: { line: Partial<LanguageLineState> }) => {
  const [store] = useState(() => storeAt(line));
  return (
    <Provider store={store}>
      <SafeAreaProvider style={styles.screen}>
        <LanguageLineCallOverlay />
      </SafeAreaProvider>
    </Provider>
  );
};

const states: Record<string, Partial<LanguageLineState>> = {
  'The booking is being created': { bookingInfo: null },
  "The agency's interpreters are asked": { step: STEPS.FINDING_INTERPRETER },
  'One of them has accepted': { step: STEPS.INTERNAL_INTERPRETER, bookingInfo: accepted },
  "Otherwise the partner's line is called": { step: STEPS.INITIATE_LL_CALL },
  'It rings': callIn('PJSIP_INV_STATE_EARLY'),
  'Connected, with the speaker on': callIn('PJSIP_INV_STATE_CONFIRMED', { speaker: true }),
  'The line was busy': callIn('PJSIP_INV_STATE_DISCONNECTED', {
    lastStatusCode: 'PJSIP_SC_BUSY_HERE',
  }),
};

export default Object.entries(states).flatMap(([title, line]) => [
  { title, height: 680, render: () => <Screen line={line} /> },
  {
    title: `${title} (minimised)`,
    height: 90,
    render: () => <Screen line={{ ...line, isMinimizedModal: true }} />,
  },
]) satisfies Piece[];

const styles = StyleSheet.create({
  screen: { flex: 1, overflow: 'hidden', borderWidth: 1, borderColor: '#e4e7ed' },
});
