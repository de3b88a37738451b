import { StyleSheet } from 'react-native';
import { handleAccesability } from '@/core/appHelpers';
import { theme } from '@/core/theme';
import { PressArea } from '../../PressArea';
import { Text } from '../../Text';
import type { Block } from './sideBySide';
import type { HourScale } from './useHourScale';

type Props = { block: Block; scale: HourScale; isReachable: boolean; onPress: () => void };

export const EventBlock = ({ block, scale, isReachable, onPress }: Props) => {
  const { timed, from, to, column, group } = block;
  const { title, summary, start, end } = timed;
  const { minute, line, padding } = scale;
  const width = 100 / group.columns;
  const height = (to - from) * minute;
  const lines = Math.max(1, Math.floor((height - 2 * padding) / line));
  const times = `${start.format('HH:mm')} - ${end.format('HH:mm')}`;
  return (
    <PressArea
      aria-label={`${handleAccesability(title)}, ${summary}, ${times}`}
      tabIndex={isReachable ? 0 : -1}
      hitSlop={{ top: 10, bottom: 10 }}
      onPress={onPress}
      style={[
        styles.block,
        { padding, height, top: from * minute, left: `${column * width}%`, width: `${width}%` },
      ]}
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
  );
};

const styles = StyleSheet.create({
  block: {
    position: 'absolute',
    overflow: 'hidden',
    borderRadius: 3,
    backgroundColor: theme.colors.primary,
    borderColor: theme.colors.primary,
    opacity: 0.6,
  },
  title: { color: theme.textColor.light, fontFamily: theme.fonts.bold },
  text: { color: theme.textColor.light, fontFamily: theme.fonts.regular },
});
