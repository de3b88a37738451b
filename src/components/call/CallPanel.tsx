/*
 * Draws a phone call from its `SipCall` record: a picture, the called party, a status text and the
 * buttons. The texts and the available buttons follow from `callPhase`, and no component here
 * keeps state of its own. A press calls a method of the `SipEndpoint`, and the buttons change
 * their look once a changed `call` arrives through the props.
 */
import { StyleSheet, View } from 'react-native';
import { moderateScale } from '@/core/scaling';
import { handleAccesability } from '@/core/screenReaderTexts';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { SipCall, SipEndpoint } from '@/platform/sip';
import { Icon } from '../basics/Icon';
import { MaterialIcons } from '../basics/iconSets';
import { PressArea } from '../basics/PressArea';
import { Text } from '../basics/Text';
import { callPhase, isBusy, phaseTexts } from './callPhase';
import { Illustration } from './Illustration';
import { CallingPersonPicture } from './pictures';

type ControlsProps = { call: SipCall; line: SipEndpoint | null };
type Props = ControlsProps & { calledParty?: string };

/** The phone call between the customer and an interpreter of the partner agency. */
export const CallPanel = ({ call, line, calledParty = '' }: Props) => {
  // The `!` holds because `callPhase` returns undefined only for a null call, and `call` is
  // required here.
  const phase = callPhase(call)!;
  // Show no status right after dialling: the other phone may not ring yet.
  const hasStatus = call.state !== 'PJSIP_INV_STATE_CALLING';
  // The phase decides what is drawn. In the state `PJSIP_INV_STATE_EARLY` it is 'calling', so the
  // status text ends with three dots. Once it is 'ended', the buttons disappear, because there is
  // nothing left to hang up or mute.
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

const CallControls = ({ call, line }: ControlsProps) => {
  // Until the call is connected, the two switches are disabled, but the customer can already hang
  // up and so cancel a call that nobody has answered.
  const isConnected = callPhase(call) === 'connected';
  // Returns a handler instead of acting at once: `run('hangUp')` only reaches the line when the
  // button is pressed. With a null `line`, `?.` skips the whole chain, including `.catch`, so the
  // press does nothing.
  const run = (control: 'useSpeaker' | 'useEarpiece' | 'mute' | 'unmute' | 'hangUp') => () => {
    // Ignore failures: the button keeps its state, so the user sees that nothing has changed.
    line?.[control](call).catch(() => {});
  };
  // Both switches choose their action from the current flag: while `call.muted` is true, a press
  // sends 'unmute', otherwise 'mute'.
  return (
    <View style={styles.row}>
      <Switch
        label={get('SPEAKER')}
        icon={call.speaker ? 'volume-mute' : 'volume-high'}
        isOn={call.speaker}
        disabled={!isConnected}
        onPress={run(call.speaker ? 'useEarpiece' : 'useSpeaker')}
      />
      <PressArea
        accessibilityLabel={get('HANG_UP')}
        onPress={run('hangUp')}
        style={[styles.circle, styles.hangUp]}
      >
        <Icon set={MaterialIcons} name="call-end" size={moderateScale(40)} color="#fff" />
      </PressArea>
      <Switch
        label={get('MUTE')}
        icon={call.muted ? 'mic-off' : 'mic'}
        isOn={call.muted}
        disabled={!isConnected}
        onPress={run(call.muted ? 'unmute' : 'mute')}
      />
    </View>
  );
};

type SwitchProps = {
  label: string;
  icon: string;
  isOn: boolean;
  disabled: boolean;
  onPress: () => void;
};

/**
 * Shows `isOn` as it is given and doesn't flip it on a press, so a control that failed never looks
 * switched.
 */
const Switch = ({ label, icon, isOn, disabled, onPress }: SwitchProps) => (
  <PressArea
    role="switch"
    accessibilityLabel={label}
    aria-checked={isOn}
    aria-disabled={disabled}
    disabled={disabled}
    onPress={onPress}
    style={styles.circle}
  >
    <Icon name={icon} size={moderateScale(34)} color={disabled ? '#e1e1e1' : '#000'} />
  </PressArea>
);

const styles = StyleSheet.create({
  texts: { alignItems: 'center', gap: 6 },
  party: { fontFamily: theme.fonts.bold, color: theme.colors.dusky, textAlign: 'center' },
  text: { color: theme.colors.ash, textAlign: 'center' },
  busy: { fontStyle: 'italic' },
  row: { flexDirection: 'row', justifyContent: 'center', gap: 20 },
  circle: {
    width: moderateScale(80),
    height: moderateScale(80),
    borderRadius: moderateScale(40),
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: theme.colors.lightGray,
  },
  hangUp: { backgroundColor: theme.colors.danger },
});
