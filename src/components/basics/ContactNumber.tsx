import { StyleSheet, type StyleProp, type TextStyle } from 'react-native';
import { CrashReporter } from '@/core/crashReporter';
import { immediateCall } from '@/core/immediateCall';
import { theme } from '@/core/theme';
import { PressArea } from './PressArea';
import { Text } from './Text';

type Props = { number: string | null | undefined; style?: StyleProp<TextStyle> };

const call = async (number: string) => {
  try {
    await immediateCall(number);
  } catch (error) {
    CrashReporter.recordError(error);
  }
};

export const ContactNumber = ({ number, style }: Props) =>
  number ? (
    <PressArea hitSlop={14} onPress={() => call(number)}>
      <Text style={[styles.number, style]}>{number}</Text>
    </PressArea>
  ) : null;

const styles = StyleSheet.create({ number: { fontFamily: theme.fonts.regular } });
