/*
 * Draws progress as two SVG circles, a thin complete outline and a thicker arc just inside it,
 * with the percentage in the middle. Progress is expected as a fraction from 0 to 1, and every
 * dimension except the two stroke widths follows from the size.
 */
import { StyleSheet, View } from 'react-native';
import Svg, { Circle } from 'react-native-svg';
import { Text } from '@/components';
import { theme } from '@/core/theme';

const THICKNESS = 6;
const BORDER = 2;

/** A ring that fills clockwise from the top, with its share written inside. */
export function ProgressRing({ progress, size }: { progress: number; size: number }) {
  const centre = size / 2;
  // A stroke is centred on its radius, so half of it is subtracted. With size 200 the radius is
  // 95: the arc covers 92 to 98 and meets the outline, which covers 98 to 100.
  const radius = centre - BORDER - THICKNESS / 2;
  const length = 2 * Math.PI * radius;
  // Rounding affects only the text and the accessible value, not the arc: 0.456 reads 46%, and
  // 0.996 already reads 100%.
  const percent = Math.round(progress * 100);
  return (
    <View role="progressbar" aria-valuenow={percent} aria-valuemin={0} aria-valuemax={100}>
      <Svg width={size} height={size}>
        <Circle
          cx={centre}
          cy={centre}
          r={centre - BORDER / 2}
          stroke={theme.colors.white}
          strokeWidth={BORDER}
          fill="none"
        />
        <Circle
          cx={centre}
          cy={centre}
          r={radius}
          stroke={theme.colors.white}
          strokeWidth={THICKNESS}
          strokeDasharray={length}
          strokeDashoffset={length * (1 - progress)}
          transform={`rotate(-90 ${centre} ${centre})`}
          fill="none"
        />
      </Svg>
      <View style={styles.inside}>
        <Text fontSize={size / 7} style={styles.percent}>
          {percent}%
        </Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  inside: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
  percent: { fontFamily: theme.fonts.light, color: theme.colors.white },
});
