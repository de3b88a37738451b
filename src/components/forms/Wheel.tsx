import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import {
  ScrollView,
  StyleSheet,
  View,
  type KeyDownEvent,
  type ScrollViewInstance,
  type StyleProp,
  type ViewStyle,
} from 'react-native';
import { theme } from '@/core/theme';
import { latinDigits } from '@/platform/digits';
import { PointerPressable } from '../basics/PointerPressable';
import { Text, type TextProps } from '../basics/Text';

/** A wheel that doesn't move for this time has stopped. */
const STOPPED_MS = 120;
/** The number of rows above and below the middle that render a text. */
const VISIBLE_ROWS = 8;
/** Digits that are typed within this time belong to the same number. */
const TYPING_MS = 1000;

type Props = {
  label: string;
  count: number;
  textOf: (index: number) => string;
  /**
   * Whether the user can choose the row. The wheel can still stop at other rows, which are grey:
   * the parent then has to set another `index`.
   */
  isOffered?: (index: number) => boolean;
  index: number;
  /** Called for each row that passes the middle of the turning wheel. */
  onTurn?: (index: number) => void;
  onStop: (index: number) => void;
  height: number;
  itemHeight: number;
  size?: Pick<TextProps, 'tag' | 'fontSize'>;
  style?: StyleProp<ViewStyle>;
};

export const Wheel = ({
  label,
  count,
  textOf,
  isOffered,
  index,
  onTurn,
  onStop,
  height,
  itemHeight,
  size,
  style,
}: Props) => {
  const scroller = useRef<ScrollViewInstance>(null);
  const [initialOffset] = useState({ x: 0, y: index * itemHeight });
  const [isHeld, setHeld] = useState(false);
  const [turningOffset, setTurningOffset] = useState<number | null>(null);
  const isTurning = turningOffset !== null;

  const lastRow = count - 1;
  const rowAt = (y: number) => Math.max(0, Math.min(lastRow, Math.round(y / itemHeight)));
  const middleRow = isTurning ? rowAt(turningOffset) : index;

  const stop = useEffectEvent(() => {
    setTurningOffset(null);
    onStop(middleRow);
  });
  useEffect(() => {
    if (turningOffset === null || isHeld) return;
    const timer = setTimeout(stop, STOPPED_MS);
    return () => clearTimeout(timer);
  }, [turningOffset, isHeld]);

  useLayoutEffect(() => {
    if (!isTurning) scroller.current?.scrollTo({ y: index * itemHeight, animated: false });
  }, [isTurning, index, itemHeight]);

  const scroll = (y: number) => {
    const row = rowAt(y);
    // Ignore the scroll events that `scrollTo` causes: they don't mean that the user turns the
    // wheel.
    if (!isTurning && row === index) return;
    setTurningOffset(y);
    if (row !== middleRow) onTurn?.(row);
  };

  const choose = (row: number) => {
    // The wheel can have moved before its scroll event arrives. Choosing another row moves it to
    // that row, but choosing the same one changes no state, so the wheel would stay there.
    if (row === index) scroller.current?.scrollTo({ y: row * itemHeight, animated: false });
    setTurningOffset(null);
    if (row >= 0 && row <= lastRow) onStop(row);
  };

  const typed = useRef({ digits: '', at: 0 });
  const typeDigit = (digit: string) => {
    const now = Date.now();
    const earlierDigits = now - typed.current.at < TYPING_MS ? typed.current.digits : '';
    const numbers = Array.from({ length: count }, (_, row) => textOf(row).match(/\d+/)?.[0]);
    // Append the digit to those typed before. If no row has the resulting number, the digit begins a
    // new one.
    for (const digits of [earlierDigits + digit, digit]) {
      typed.current = { digits, at: now };
      const row = numbers.findIndex((number) => Number(number) === Number(digits));
      if (row >= 0) return choose(row);
      if (numbers.some((number) => number?.startsWith(digits))) return;
    }
  };

  const pressKey = (event: KeyDownEvent) => {
    const key = latinDigits(event.nativeEvent.key);
    const rowsByKey: Record<string, number> = {
      ArrowUp: middleRow + 1,
      ArrowDown: middleRow - 1,
      Home: 0,
      End: lastRow,
    };
    if (key in rowsByKey) choose(rowsByKey[key]);
    else if (/^\d$/.test(key)) typeDigit(key);
    else return;
    event.preventDefault();
  };

  return (
    <View
      accessible
      tabIndex={0}
      role="slider"
      aria-label={label}
      aria-valuemin={0}
      aria-valuemax={lastRow}
      aria-valuenow={middleRow}
      aria-valuetext={textOf(middleRow)}
      accessibilityActions={[{ name: 'increment' }, { name: 'decrement' }]}
      onAccessibilityAction={({ nativeEvent }) =>
        choose(middleRow + (nativeEvent.actionName === 'increment' ? 1 : -1))
      }
      onKeyDown={pressKey}
      style={[{ height }, style]}
    >
      <View style={[styles.highlight, { top: (height - itemHeight) / 2, height: itemHeight }]} />
      <ScrollView
        ref={scroller}
        tabIndex={-1}
        contentOffset={initialOffset}
        contentContainerStyle={{ paddingVertical: (height - itemHeight) / 2 }}
        showsVerticalScrollIndicator={false}
        snapToInterval={itemHeight}
        decelerationRate="fast"
        scrollEventThrottle={16}
        onTouchStart={() => setHeld(true)}
        onTouchEnd={() => setHeld(false)}
        onScrollBeginDrag={() => setHeld(true)}
        onScrollEndDrag={() => setHeld(false)}
        onScroll={({ nativeEvent }) => scroll(nativeEvent.contentOffset.y)}
        style={snapping}
      >
        {Array.from({ length: count }, (_, row) => (
          <View key={row} style={[{ height: itemHeight }, snapPoint]}>
            {Math.abs(row - middleRow) <= VISIBLE_ROWS && (
              <PointerPressable onPress={() => choose(row)} style={styles.row}>
                <Text
                  {...size}
                  numberOfLines={1}
                  style={[
                    styles.text,
                    row === middleRow && styles.middleText,
                    isOffered?.(row) === false && styles.unavailableText,
                  ]}
                >
                  {textOf(row)}
                </Text>
              </PointerPressable>
            )}
          </View>
        ))}
      </ScrollView>
    </View>
  );
};

// Browsers ignore `snapToInterval`: these styles make the wheel stop exactly at a row.
const snapping = { scrollSnapType: 'y mandatory' } as ViewStyle;
const snapPoint = { scrollSnapAlign: 'center' } as ViewStyle;

const styles = StyleSheet.create({
  highlight: {
    position: 'absolute',
    left: 0,
    right: 0,
    borderTopWidth: 1,
    borderBottomWidth: 1,
    borderColor: theme.borderColors.medium,
    pointerEvents: 'none',
  },
  row: { flex: 1, justifyContent: 'center' },
  text: { textAlign: 'center', fontFamily: theme.fonts.bold, color: theme.textColor.gray },
  middleText: { color: theme.textColor.dark },
  unavailableText: { opacity: 0.35 },
});
