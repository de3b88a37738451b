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
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { latinDigits } from '@/platform/digits';
import { PointerPressable } from '../basics/PointerPressable';
import { Text, type TextProps } from '../basics/Text';

/** If the wheel doesn't move for this time, it has stopped. In ms. */
const REST_MS = 120;
/** The number of rows above and below the middle that render their text. */
const VISIBLE_ROWS = 8;
/** Digits that are typed within this time belong to the same number. In ms. */
const TYPING_MS = 1000;

type Props = {
  /** The label for screen readers. */
  label: string;
  count: number;
  textOf: (index: number) => string;
  /**
   * Whether a row can be chosen. The others are greyed out. If the wheel stops at one of them, the
   * parent has to turn it back.
   */
  isOffered?: (index: number) => boolean;
  index: number;
  /** Called for each row that passes the middle while the wheel is turning. */
  onTurn?: (index: number) => void;
  onRest: (index: number) => void;
  height: number;
  itemHeight: number;
  size?: Pick<TextProps, 'tag' | 'fontSize'>;
  style?: StyleProp<ViewStyle>;
};

/**
 * A wheel for choosing a value. Works with touch, mouse, arrow keys, typed digits and screen
 * readers.
 */
export const Wheel = ({
  label,
  count,
  textOf,
  isOffered,
  index,
  onTurn,
  onRest,
  height,
  itemHeight,
  size,
  style,
}: Props) => {
  const scroller = useRef<ScrollViewInstance>(null);
  const typed = useRef({ digits: '', at: 0 });
  const [start] = useState({ x: 0, y: index * itemHeight });
  const [isHeld, setHeld] = useState(false);
  const [offset, setOffset] = useState<number | null>(null);
  const isTurning = offset !== null;

  const last = count - 1;
  const rowAt = (y: number) => Math.max(0, Math.min(last, Math.round(y / itemHeight)));
  const middle = isTurning ? rowAt(offset) : index;

  const rest = useEffectEvent(() => {
    setOffset(null);
    onRest(middle);
  });
  useEffect(() => {
    if (offset === null || isHeld) return;
    const timer = setTimeout(rest, REST_MS);
    return () => clearTimeout(timer);
  }, [offset, isHeld]);

  useLayoutEffect(() => {
    if (!isTurning) scroller.current?.scrollTo({ y: index * itemHeight, animated: false });
  }, [isTurning, index, itemHeight]);

  const scroll = (y: number) => {
    const row = rowAt(y);
    // Ignore scroll events that come from setting the position in code.
    if (!isTurning && row === index) return;
    setOffset(y);
    if (row !== middle) onTurn?.(row);
  };

  const choose = (row: number) => {
    setOffset(null);
    if (row >= 0 && row <= last) onRest(row);
  };

  const type = (digit: string) => {
    const now = Date.now();
    const before = now - typed.current.at < TYPING_MS ? typed.current.digits : '';
    const numbers = Array.from({ length: count }, (_, row) => textOf(row).match(/\d+/)?.[0]);
    // Append the digit to those typed before. If no row matches, as with "313", the digit begins a
    // new number.
    for (const digits of [before + digit, digit]) {
      typed.current = { digits, at: now };
      const row = numbers.findIndex((number) => Number(number) === Number(digits));
      if (row >= 0) return choose(row);
      if (numbers.some((number) => number?.startsWith(digits))) return;
    }
  };

  const pressKey = (event: KeyDownEvent) => {
    const key = latinDigits(event.nativeEvent.key);
    const steps: Record<string, number> = {
      ArrowUp: middle + 1,
      ArrowDown: middle - 1,
      Home: 0,
      End: last,
    };
    if (key in steps) choose(steps[key]);
    else if (/^\d$/.test(key)) type(key);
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
      aria-valuemax={last}
      aria-valuenow={middle}
      aria-valuetext={textOf(middle)}
      accessibilityActions={[{ name: 'increment' }, { name: 'decrement' }]}
      onAccessibilityAction={({ nativeEvent }) =>
        choose(middle + (nativeEvent.actionName === 'increment' ? 1 : -1))
      }
      onKeyDown={pressKey}
      style={[{ height }, style]}
    >
      <View style={[styles.highlight, { top: (height - itemHeight) / 2, height: itemHeight }]} />
      <ScrollView
        ref={scroller}
        tabIndex={-1}
        contentOffset={start}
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
            {Math.abs(row - middle) <= VISIBLE_ROWS && (
              <PointerPressable onPress={() => choose(row)} style={styles.row}>
                <Text
                  {...size}
                  numberOfLines={1}
                  style={[
                    styles.text,
                    row === middle && styles.middle,
                    isOffered?.(row) === false && styles.refused,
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

// Makes the wheel stop exactly at a row in browsers. On native, `snapToInterval` does this.
const snapping = { scrollSnapType: 'y mandatory' } as ViewStyle;
const snapPoint = { scrollSnapAlign: 'center' } as ViewStyle;

type Entry = string | number;

type DurationProps = {
  /**
   * Called with hour and minute as the wheels show them: strings from "00" to "09", then numbers.
   */
  onChangeValue: (hour: Entry, minute: Entry) => void;
  maxHours?: number;
  height?: number;
};

const entryOf = (value: number): Entry => (value < 10 ? `0${value}` : value);

export const Duration = ({ onChangeValue, maxHours, height }: DurationProps) => {
  const [hour, setHour] = useState(1);
  const [minute, setMinute] = useState(0);

  const wheel = {
    textOf: (value: number) => String(entryOf(value)),
    height: height || moderateScale(150),
    itemHeight: moderateScale(50),
    size: { fontSize: moderateScale(30) },
    style: styles.wheel,
  };
  const unit = (text: string) => (
    <Text fontSize={moderateScale(11)} style={styles.unit}>
      {text}
    </Text>
  );

  return (
    <View style={styles.durationRow}>
      <Wheel
        {...wheel}
        label={get('HOUR')}
        count={(maxHours || 23) + 1}
        index={hour}
        onRest={(value) => {
          if (value === hour) return;
          setHour(value);
          onChangeValue(entryOf(value), entryOf(minute));
        }}
      />
      {unit('tim')}
      <Wheel
        {...wheel}
        label={get('MINUTES')}
        count={60}
        index={minute}
        onRest={(value) => {
          if (value === minute) return;
          setMinute(value);
          onChangeValue(entryOf(hour), entryOf(value));
        }}
      />
      {unit('min')}
    </View>
  );
};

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
  middle: { color: theme.textColor.dark },
  refused: { opacity: 0.35 },
  durationRow: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center' },
  wheel: { width: moderateScale(80) },
  unit: { color: theme.textColor.gray, fontFamily: theme.fonts.regular },
});
