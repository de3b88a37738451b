import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { moderateScale } from '@/core/scaling';
import { theme, type HeadingTag } from '@/core/theme';
import { Icon } from '../Icon';
import { PressArea } from '../PressArea';
import { Text } from '../Text';

type Props = {
  tag: HeadingTag;
  title: string;
  /** What the arrows lead to, for screen readers. */
  previous: string;
  next: string;
  /** Goes one period back (-1) or forward (1). */
  onStep: (by: -1 | 1) => void;
  canStep?: (by: -1 | 1) => boolean;
  style?: StyleProp<ViewStyle>;
};

/** The month, week or day that a calendar shows, between the arrows to its neighbours. */
export const PeriodHeader = ({
  tag,
  title,
  previous,
  next,
  onStep,
  canStep = () => true,
  style,
}: Props) => {
  const arrow = (by: -1 | 1, label: string) => (
    <PressArea
      aria-label={label}
      disabled={!canStep(by)}
      onPress={() => onStep(by)}
      style={[styles.arrow, !canStep(by) && styles.ended]}
    >
      <Icon
        name={by < 0 ? 'chevron-back' : 'chevron-forward'}
        size={moderateScale(22)}
        color={theme.textColor.gray}
      />
    </PressArea>
  );
  return (
    <View style={[styles.header, style]}>
      {arrow(-1, previous)}
      <Text tag={tag} role="heading" aria-live="polite" style={styles.title}>
        {title}
      </Text>
      {arrow(1, next)}
    </View>
  );
};

const styles = StyleSheet.create({
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    backgroundColor: theme.colors.light,
  },
  arrow: { width: 56, height: 56, alignItems: 'center', justifyContent: 'center' },
  ended: { opacity: 0.3 },
  title: {
    flex: 1,
    textAlign: 'center',
    color: theme.colors.primary,
    fontFamily: theme.fonts.light,
  },
});
