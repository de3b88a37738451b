import { StyleSheet, View } from 'react-native';
import { theme } from '@/core/theme';
import { Icon } from './Icon';
import { PressArea } from './PressArea';

type Props = {
  /** Out of five; halves are drawn as such. */
  rating: number;
  size?: number;
  color?: string;
  /** Lets people choose, and names what they choose. */
  label?: string;
  onRate?: (stars: number) => void;
};

/** A rating, to read or to give. */
export const Stars = ({ rating, size = 28, color = theme.colors.starRed, label, onRate }: Props) =>
  onRate ? (
    <View role="radiogroup" aria-label={label} style={styles.row}>
      {all.map((star) => (
        <PressArea
          key={star}
          role="radio"
          aria-checked={star === rating}
          accessibilityLabel={`${star}/5`}
          onPress={() => onRate(star)}
          style={styles.touchable}
        >
          <Icon name={nameOf(star, rating)} size={size} color={color} />
        </PressArea>
      ))}
    </View>
  ) : (
    <View accessible role="img" aria-label={`${rating}/5`} style={styles.row}>
      {all.map((star) => (
        <Icon key={star} name={nameOf(star, rating)} size={size} color={color} />
      ))}
    </View>
  );

const all = [1, 2, 3, 4, 5];

const nameOf = (star: number, rating: number) =>
  rating >= star ? 'star' : rating >= star - 0.5 ? 'star-half' : 'star-outline';

const styles = StyleSheet.create({
  row: { flexDirection: 'row', justifyContent: 'center' },
  touchable: { minWidth: 44, minHeight: 44, alignItems: 'center', justifyContent: 'center' },
});
