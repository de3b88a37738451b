import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { moderateScale } from '@/core/scaling';
import { theme, type HeadingTag } from '@/core/theme';
import { Icon } from '../basics/Icon';
import { PressArea } from '../basics/PressArea';
import { Text } from '../basics/Text';

type Props = {
  tag: HeadingTag;
  title: string;
  /** The titles of the previous and next period, which screen readers announce for the arrows. */
  previous: string;
  next: string;
  /** Called with -1 for the previous period, and 1 for the next one. */
  onStep: (by: -1 | 1) => void;
  canStep?: (by: -1 | 1) => boolean;
  style?: StyleProp<ViewStyle>;
};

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
