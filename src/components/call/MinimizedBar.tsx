/*
 * Draws the bar at the bottom of the screen that replaces the full view of a minimized call, and
 * brings that view back when pressed. Step, booking and call come from the `languageLine` slice.
 * They give either a moving line, while the outcome is open, or a coloured edge once it is known.
 */
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { useActions, useStore } from '@/store/kit/useStore';
import { languageLine, STEPS } from '@/store/languageLine';
import { centeredFrame } from '../basics/centeredContent';
import { Icon } from '../basics/Icon';
import { PressArea } from '../basics/PressArea';
import { Text } from '../basics/Text';
import { SignLogo } from '../logo/Logo';
import { callPhase, phaseTexts } from './callPhase';
import { BAR_HEIGHT, SUCCESS_COLOR } from './callStyles';
import { ProgressLine } from './ProgressLine';
import { steps } from './steps';

const iconSize = moderateScale(28);

/**
 * The logo is decoration next to a text, so screen readers skip it.
 */
const BrandIcon = () => (
  <View aria-hidden>
    <SignLogo width={iconSize} height={iconSize} color="#000" />
  </View>
);

export const MinimizedBar = () => {
  const { step, bookingInfo, sipCall } = useStore(({ languageLine: line }) => ({
    step: line.step,
    bookingInfo: line.bookingInfo,
    sipCall: line.sipCall,
  }));
  const { setMinimized } = useActions(languageLine);
  // The bar adds this inset to both its height and its bottom padding. The content thus keeps the
  // full `BAR_HEIGHT`, while the background reaches the edge of the screen.
  const { bottom } = useSafeAreaInsets();
  const isAccepted = step === STEPS.INTERNAL_INTERPRETER;
  // Undefined as long as there is no call. The title below then comes from the waiting step
  // instead of the phase.
  const phase = callPhase(sipCall);
  // An undefined phase counts as in progress, so the line also moves during the search. A call in
  // the state `PJSIP_INV_STATE_CONFIRMED` gives false, and the edge appears instead.
  const isInProgress = !isAccepted && phase !== 'connected' && phase !== 'ended';
  // Only used when nothing is in progress, which leaves an accepted booking, a connected call or
  // an ended one. An accepted booking keeps the success colour even if the store still holds an
  // ended call.
  const borderColor = !isAccepted && phase === 'ended' ? theme.colors.danger : SUCCESS_COLOR;

  return (
    <PressArea
      onPress={() => setMinimized(false)}
      style={[
        styles.bar,
        { minHeight: BAR_HEIGHT + bottom, paddingBottom: bottom },
        !isInProgress && { borderTopWidth: 4, borderTopColor: borderColor },
      ]}
    >
      {isInProgress && <ProgressLine animating isFullWidth style={styles.progress} />}
      <View aria-live="polite" style={styles.content}>
        {isAccepted ? (
          <>
            <BrandIcon />
            <View style={styles.texts}>
              <Text fontSize={moderateScale(14)} numberOfLines={1} ellipsizeMode="tail">
                {`${get('BOOKING_ACCEPTED')}:`}
              </Text>
              <Title text={bookingInfo?.assigned_translator?.name} />
            </View>
          </>
        ) : (
          <>
            {step === STEPS.FINDING_INTERPRETER && <BrandIcon />}
            {step === STEPS.INITIATE_LL_CALL && (
              <Icon name="call" size={iconSize} color={phase === 'ended' ? 'red' : '#000'} />
            )}
            <Title text={`${get(phase ? phaseTexts[phase] : steps[step].title)}...`} />
          </>
        )}
      </View>
    </PressArea>
  );
};

/**
 * One line only: a long name shrinks to the free width and ends with an ellipsis, so the bar
 * doesn't grow.
 */
const Title = ({ text }: { text?: string | null }) => (
  <Text fontSize={moderateScale(18)} numberOfLines={1} ellipsizeMode="tail" style={styles.title}>
    {text}
  </Text>
);

const styles = StyleSheet.create({
  bar: {
    position: 'absolute',
    right: 0,
    bottom: 0,
    left: 0,
    justifyContent: 'center',
    backgroundColor: '#fafafa',
    boxShadow: '0 -2px 8px rgba(0, 0, 0, 0.12)',
  },
  progress: { position: 'absolute', top: 0 },
  content: {
    ...centeredFrame,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    paddingHorizontal: 16,
  },
  texts: { flexShrink: 1 },
  title: { flexShrink: 1, fontFamily: theme.fonts.bold, color: theme.colors.dusky },
});
