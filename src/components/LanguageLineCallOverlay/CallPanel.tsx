/*
 * Shows a phone call from dialling to its end: who is called, how far it has got and the buttons
 * for it. The phase is worked out anew from `call` at each drawing and decides both the status
 * text and whether `CallControls` is there. A busy line gets words of its own under the status.
 */
import { StyleSheet, View } from 'react-native';
import { handleAccesability } from '@/core/appHelpers';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { SipCall, SipEndpoint } from '@/platform/sip';
import { CallingPersonPicture } from '../pictures';
import { Text } from '../Text';
import { Illustration } from './Illustration';
import { CallControls } from './CallControls';
import { callPhase, isBusy, phaseTexts } from './callPhase';

/**
 * `calledParty` may be missing; it then falls back to an empty heading.
 */
type Props = { call: SipCall; line: SipEndpoint | null; calledParty?: string };

/** The call to the partner's interpreters. */
export const CallPanel = ({ call, line, calledParty = '' }: Props) => {
  // The phase is taken to exist, since it picks the text from `phaseTexts`; a call without one
  // would have no text to look up.
  const phase = callPhase(call)!;
  // The number has only just been dialled: it isn't known yet whether it rings.
  const hasStatus = call.state !== 'PJSIP_INV_STATE_CALLING';
  // Only the calling phase gets dots after its text, and an ended call loses its buttons.
  return (
    <>
      <Illustration>
        <CallingPersonPicture width={moderateScale(200)} height={moderateScale(200)} />
      </Illustration>
      <View style={styles.texts}>
        <Text
          role="heading"
          aria-label={handleAccesability(calledParty)}
          fontSize={moderateScale(24)}
          style={styles.party}
        >
          {calledParty}
        </Text>
        {hasStatus && (
          <Text fontSize={moderateScale(20)} style={styles.text}>
            {`${get(phaseTexts[phase])}${phase === 'calling' ? '...' : ''}`}
          </Text>
        )}
        {isBusy(call) && (
          <Text fontSize={moderateScale(16)} style={[styles.text, styles.busy]}>
            {get('BUSY')}
          </Text>
        )}
      </View>
      {phase !== 'ended' && <CallControls call={call} line={line} />}
    </>
  );
};

const styles = StyleSheet.create({
  texts: { alignItems: 'center', gap: 6 },
  party: { fontFamily: theme.fonts.bold, color: theme.colors.dusky, textAlign: 'center' },
  text: { color: theme.colors.ash, textAlign: 'center' },
  busy: { fontStyle: 'italic' },
});
