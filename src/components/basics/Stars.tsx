import { StyleSheet, View } from 'react-native';
import { theme } from '@/core/theme';
import { Icon } from './Icon';
import { PressArea } from './PressArea';

type Props = {
  /** From 0 to 5, with half stars. */
  rating: number;
  size?: number;
  color?: string;
  /**
   * The name of the radio group for screen readers, such as "Feedback". Only used with `onRate`.
   */
  label?: string;
  onRate?: (stars: number) => void;
};

export const Stars = ({ rating, size = 28, color = theme.colors.starRed, label, onRate }: Props) =>
  onRate ? (
    <View role="radiogroup" aria-label={label} style={styles.row}>
      {starNumbers.map((star) => (
        <PressArea
          key={star}
          role="radio"
          aria-checked={star === rating}
          accessibilityLabel={`${star}/5`}
          onPress={() => onRate(star)}
          style={styles.touchable}
        >
          <Icon name={iconFor(star, rating)} size={size} color={color} />
        </PressArea>
      ))}
    </View>
  ) : (
    <View accessible role="img" aria-label={`${rating}/5`} style={styles.row}>
      {starNumbers.map((star) => (
        <Icon key={star} name={iconFor(star, rating)} size={size} color={color} />
      ))}
    </View>
  );

const starNumbers = [1, 2, 3, 4, 5];

const iconFor = (star: number, rating: number) =>
  rating >= star ? 'star' : rating >= star - 0.5 ? 'star-half' : 'star-outline';

const styles = StyleSheet.create({
  row: { flexDirection: 'row', justifyContent: 'center' },
  touchable: { minWidth: 44, minHeight: 44, alignItems: 'center', justifyContent: 'center' },
});
