import { useEffect, useEffectEvent, useRef, useState } from 'react';
import {
  Platform,
  StyleSheet,
  View,
  type GestureResponderEvent,
  type HostInstance,
} from 'react-native';
import Svg, { Line, Text as SvgText } from 'react-native-svg';
import { chartStyles, PressArea, Stroke, useFontSizes } from '@/components';
import { theme } from '@/core/theme';
import { onWheel, type Turn } from '@/platform/wheel';

export type ChartPoint = {
  /** How much it is. */
  v: number;
  /** What stands under the bar, in lines. */
  name: string;
  /** The month that was paid, which the day of the payment needn't lie in. */
  month: string;
};

type Props = {
  width: number;
  height: number;
  data: ChartPoint[];
  onPressInEvent: (point: ChartPoint) => void;
};

const BAR = 20;
/** Free at both ends, where few bars stand apart. */
const PADDING = 40;
const LARGEST_ZOOM = 5;

/** A bar for each point. Two fingers draw them apart, one finger moves them then. */
export function Chart({ width, height, data, onPressInEvent }: Props) {
  const { zoom, offset, isDragged, handlers } = useZoom(width);
  const sizes = useFontSizes();

  const gaps = Math.max(1, data.length - 1);
  const padding = Math.min(PADDING, Math.max(BAR, (width - gaps * 1.3 * BAR) / 2));
  const step = ((width - 2 * padding) / gaps) * zoom;
  const placeOf = (index: number) =>
    data.length > 1 ? padding * zoom + index * step - offset : (width * zoom) / 2 - offset;

  // As large as the user reads, unless the months would run into each other.
  const size = Math.min(sizes.h6, step / 2.2);
  const amounts = data.map(({ v }) => amountText(v));
  const longest = Math.max(0, ...amounts.map(({ length }) => length));
  const base = height - 3.4 * size;
  const room = base - 0.62 * size * longest - 16;
  const most = Math.max(0, ...data.map(({ v }) => v));
  const topOf = (v: number) => base - (most > 0 ? Math.max(0, v / most) * room : 0);

  return (
    <View {...handlers} style={[styles.chart, { width, height }]}>
      <Svg width={width} height={height} aria-hidden>
        {data.map(({ v, name, month }, index) => {
          const x = placeOf(index);
          const top = topOf(v);
          const turned = { ...label, fontSize: size };
          return [
            <Stroke
              key={month}
              width={Math.min(BAR, step * 0.8)}
              style={chartStyles.blue}
              path={`M${x} ${base}V${top}`}
            />,
            <SvgText
              key={`${month} amount`}
              {...turned}
              textAnchor="end"
              transform={`translate(${x - size / 3} ${top - 5}) rotate(90)`}
            >
              {amounts[index]}
            </SvgText>,
            ...name.split('\n').map((line, place) => (
              <SvgText
                key={`${month} ${line}`}
                {...turned}
                textAnchor="start"
                transform={`translate(${x + size / 4 - place * size * 1.1} ${base + 6}) rotate(105)`}
              >
                {line}
              </SvgText>
            )),
          ];
        })}
        <Line x1={0} x2={width} y1={base} y2={base} stroke={theme.borderColors.dark} />
      </Svg>
      {data.map((point, index) => (
        <PressArea
          key={point.month}
          accessibilityLabel={`${point.name.replace('\n', ' ')}, ${amounts[index]}`}
          onPress={() => !isDragged.current && onPressInEvent(point)}
          style={[
            styles.bar,
            { left: placeOf(index) - Math.min(step, 2 * BAR) / 2, width: Math.min(step, 2 * BAR) },
          ]}
        />
      ))}
    </View>
  );
}

const amountText = (v: number) => (v === 0 ? '0' : v.toFixed(2));

type Seen = { zoom: number; offset: number };

type Touched = Pick<GestureResponderEvent, 'nativeEvent'>;

/** One finger or two, as their number, middle and distance. */
const fingersOf = ({ nativeEvent: { touches } }: Touched) => {
  const [first, second = first] = touches;
  return {
    count: Math.min(2, touches.length),
    x: (first.pageX + second.pageX) / 2,
    y: (first.pageY + second.pageY) / 2,
    apart: Math.max(1, Math.hypot(first.pageX - second.pageX, first.pageY - second.pageY)),
  };
};

const STILL = 5;

/** What of the chart is seen, moved by fingers, a mouse or a trackpad. */
function useZoom(width: number) {
  const [seen, setSeen] = useState<Seen>({ zoom: 1, offset: 0 });
  const box = useRef<HostInstance>(null);
  const left = useRef(0);
  const start = useRef({ seen, fingers: { count: 0, x: 0, y: 0, apart: 1 } });
  const isDragged = useRef(false);

  /** Zooms to that many widths; what stood at one place then stands at the other. */
  const show = (before: Seen, widths: number, from: number, to: number) => {
    const zoom = Math.min(LARGEST_ZOOM, Math.max(1, widths));
    const offset = ((before.offset + from) / before.zoom) * zoom - to;
    setSeen({ zoom, offset: Math.min(width * (zoom - 1), Math.max(0, offset)) });
  };

  const turn = useEffectEvent(({ x, y, isPinch, pageX }: Turn) => {
    const at = pageX - left.current;
    const isPan = seen.zoom > 1 && Math.abs(x) > Math.abs(y);
    if (isPinch) show(seen, seen.zoom * Math.exp(-y / 100), at, at);
    else if (isPan) show(seen, seen.zoom, x, 0);
    return isPinch || isPan;
  });
  useEffect(() => onWheel(box.current!, (turned) => turn(turned)), []);

  const begin = (event: Touched) => {
    start.current = { seen, fingers: fingersOf(event) };
  };
  return {
    ...seen,
    isDragged,
    handlers: {
      ref: box,
      onLayout: () => box.current?.measureInWindow((x) => void (left.current = x)),
      onStartShouldSetResponderCapture: (event: Touched) => {
        begin(event);
        return false;
      },
      // Up and down the page moves, as elsewhere.
      onMoveShouldSetResponderCapture: (event: Touched) => {
        const { count, x, y } = fingersOf(event);
        const [across, down] = [x - start.current.fingers.x, y - start.current.fingers.y].map(
          Math.abs,
        );
        return count === 2 || (seen.zoom > 1 && across > STILL && across > down);
      },
      onResponderGrant: (event: Touched) => {
        begin(event);
        isDragged.current = true;
        // The page under it may not take the fingers over.
        return true;
      },
      onResponderMove: (event: Touched) => {
        const fingers = fingersOf(event);
        const { fingers: first, seen: before } = start.current;
        if (fingers.count !== first.count) return begin(event);
        const widths = before.zoom * (fingers.apart / first.apart);
        show(before, widths, first.x - left.current, fingers.x - left.current);
      },
      onResponderTerminationRequest: () => false,
      // A mouse that lets go of a bar presses it a moment later.
      onResponderRelease: () => void setTimeout(() => (isDragged.current = false)),
      onResponderTerminate: () => void (isDragged.current = false),
    },
  };
}

const label = { fill: theme.colors.darkGray, fontFamily: theme.fonts.regular };

const styles = StyleSheet.create({
  chart: {
    overflow: 'hidden',
    userSelect: 'none',
    // The browser would take a pinch for itself.
    ...Platform.select({ web: { touchAction: 'pan-y' } as object }),
  },
  bar: { position: 'absolute', top: 0, bottom: 0 },
});
