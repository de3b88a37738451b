import { StyleSheet, View } from 'react-native';
import { handleAccesability } from '@/core/appHelpers';
import { theme } from '@/core/theme';
import { PressArea } from '../../PressArea';
import { Text } from '../../Text';
import type { Block } from './sideBySide';
import type { HourScale } from './useHourScale';

type Props = { block: Block; scale: HourScale; isReachable: boolean; onPress: () => void };

export const EventBlock = ({ block, scale, isReachable, onPress }: Props) => {
  const { timed, from, to, left, width } = block;
  const { title, summary, start, end } = timed;
  const { minute, line, padding } = scale;
  const height = (to - from) * minute;
  const lines = Math.max(1, Math.floor((height - 2 * padding) / line));
  const times = `${start.format('HH:mm')} - ${end.format('HH:mm')}`;
  return (
    <View
      style={[
        styles.place,
        { top: from * minute, height, left: `${left * 100}%`, width: `${width * 100}%` },
      ]}
    >
      <PressArea
        aria-label={`${handleAccesability(title)}, ${summary}, ${times}`}
        tabIndex={isReachable ? 0 : -1}
        hitSlop={{ top: 10, bottom: 10 }}
        onPress={onPress}
        style={[styles.box, { padding }]}
      >
        <Text
          tag="h5"
          numberOfLines={lines}
          ellipsizeMode="tail"
          style={[styles.title, { lineHeight: line }]}
        >
          {title}
          <Text tag="h6" style={styles.text}>
            {`\n${summary}${lines > 2 ? '\n' : ' '}${times}`}
          </Text>
        </Text>
      </PressArea>
    </View>
  );
};

const styles = StyleSheet.create({
  // White, so that no hour line shines through the text.
  place: {
    position: 'absolute',
    paddingRight: 2,
    paddingBottom: 1,
    backgroundColor: theme.colors.white,
  },
  box: {
    flex: 1,
    overflow: 'hidden',
    borderRadius: 3,
    backgroundColor: theme.colors.primary,
    opacity: 0.6,
  },
  title: { color: theme.textColor.light, fontFamily: theme.fonts.bold },
  text: { color: theme.textColor.light, fontFamily: theme.fonts.regular },
});
