/*
 * Shows the waiting step of a booking with its picture, texts and number. Everything specific to a
 * step comes from the `steps` table, which also determines how many progress lines stand in the
 * row.
 */
import { StyleSheet, View } from 'react-native';
import { moderateScale } from '@/core/scaling';
import { splitTextFoVoiceOver } from '@/core/screenReaderTexts';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { Text } from '../basics/Text';
import { Illustration } from './Illustration';
import { ProgressLine } from './ProgressLine';
import { steps, type WaitingStep } from './steps';

type Props = { step: WaitingStep; bookingId?: number };

export const StepPanel = ({ step, bookingId }: Props) => {
  // `Picture` needs its capital letter: JSX would take a lower-case name for a built-in element.
  const { Picture, title, subtitle } = steps[step];
  // `Object.keys` returns strings, so without `Number(each)` no key would equal `step` and no line
  // would move. Only the line of the current step is animated: those of earlier steps are empty
  // again. Without a `bookingId`, the line with the number is left out.
  return (
    <>
      <Illustration>
        <Picture width={moderateScale(262)} height={moderateScale(205)} />
      </Illustration>
      <View style={styles.texts}>
        <Text role="heading" fontSize={moderateScale(24)} style={styles.title}>
          {`${get(title)}...`}
        </Text>
        <Text fontSize={moderateScale(16)} style={styles.text}>
          {get(subtitle)}
        </Text>
        {!!bookingId && (
          <Text
            aria-label={`Booking ${splitTextFoVoiceOver(bookingId)}`}
            fontSize={moderateScale(16)}
            style={[styles.text, styles.number]}
          >
            {`Booking #${bookingId}`}
          </Text>
        )}
      </View>
      <View style={styles.lines}>
        {Object.keys(steps).map((each) => (
          <ProgressLine key={each} animating={Number(each) === step} />
        ))}
      </View>
    </>
  );
};

const styles = StyleSheet.create({
  texts: { alignItems: 'center', gap: 8 },
  title: { fontFamily: theme.fonts.bold, color: theme.colors.dusky, textAlign: 'center' },
  text: { color: theme.colors.ash, textAlign: 'center' },
  number: { fontFamily: theme.fonts.bold },
  lines: { flexDirection: 'row', justifyContent: 'center', gap: 6, alignSelf: 'stretch' },
});
