/*
 * Draws the three buttons of a running call and passes their presses to the line. Nothing is
 * remembered here: the icons and switch states come from `call`, so a press shows only once a
 * changed `call` is handed in. Speaker and mute wait for the connection, whereas hanging up is
 * possible before it.
 */
import MaterialIcons from '@expo/vector-icons/MaterialIcons';
import { StyleSheet, View } from 'react-native';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { SipCall, SipEndpoint } from '@/platform/sip';
import { Icon } from '../Icon';
import { PressArea } from '../PressArea';
import { callPhase } from './callPhase';

type Props = { call: SipCall; line: SipEndpoint | null };

/** Speaker, hang up and mute. The line reports what came of it, and so the buttons change. */
export const CallControls = ({ call, line }: Props) => {
  const isConnected = callPhase(call) === 'connected';
  // Returns the press handler for one control, without running it yet. With no line, the optional
  // chaining skips the whole expression, the `catch` included, so a press does nothing.
  const ask = (control: 'useSpeaker' | 'useEarpiece' | 'mute' | 'unmute' | 'hangUp') => () => {
    // A control that fails shows it: it stays as it was.
    line?.[control](call).catch(() => {});
  };
  return (
    <View style={styles.row}>
      <Switch
        label={get('SPEAKER')}
        icon={call.speaker ? 'volume-mute' : 'volume-high'}
        isOn={call.speaker}
        disabled={!isConnected}
        onPress={ask(call.speaker ? 'useEarpiece' : 'useSpeaker')}
      />
      <PressArea
        accessibilityLabel={get('HANG_UP')}
        onPress={ask('hangUp')}
        style={[styles.circle, styles.hangUp]}
      >
        <Icon set={MaterialIcons} name="call-end" size={moderateScale(40)} color="#fff" />
      </PressArea>
      <Switch
        label={get('MUTE')}
        icon={call.muted ? 'mic-off' : 'mic'}
        isOn={call.muted}
        disabled={!isConnected}
        onPress={ask(call.muted ? 'unmute' : 'mute')}
      />
    </View>
  );
};

/**
 * The parent owns the state; the switch only displays it.
 */
type SwitchProps = {
  label: string;
  icon: string;
  /**
   * Becomes the checked state for screen readers, so the label can stay the same whether on or
   * off.
   */
  isOn: boolean;
  /**
   * Blocks the press, is announced to screen readers and pales the icon.
   */
  disabled: boolean;
  onPress: () => void;
};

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

/**
 * The radius of 40 is half the side of 80, which makes the buttons round.
 */
const styles = StyleSheet.create({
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
