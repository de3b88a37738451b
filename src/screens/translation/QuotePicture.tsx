import { useEffect, useEffectEvent, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { Rect, Text } from 'react-native-svg';
import { dayjs } from '@/core/dates';
import { saveDownload } from '@/core/http/fileTransfer';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { fromBase64 } from '@/platform/base64';
import { openDownload, showMessage } from '@/store/kit';
import type { QuoteLine } from './quote';

const WIDTH = 600;
const MARGIN = 20;
/** The maximum number of characters on a line with a price at its end, and without one. */
const [BESIDE_PRICE, FULL_LINE] = [52, 76];
const LINE_HEIGHT = 22;

const wrap = (text: string, maxLength: number) => {
  const lines = [''];
  // Split words that are longer than a line, such as file names.
  for (const word of text.match(new RegExp(`\\S{1,${maxLength}}`, 'g')) ?? []) {
    const longer = `${lines.at(-1)} ${word}`.trim();
    if (longer.length > maxLength) lines.push(word);
    else lines[lines.length - 1] = longer;
  }
  return lines;
};

const layOut = (lines: QuoteLine[]) => {
  let bottom = MARGIN;
  const rows = lines.map((line) => {
    const texts = wrap(line.text, 'price' in line ? BESIDE_PRICE : FULL_LINE);
    const top = bottom + (line.kind === 'line' ? 0 : LINE_HEIGHT / 2);
    bottom = top + texts.length * LINE_HEIGHT;
    return { line, texts, top };
  });
  return { rows, height: bottom + MARGIN };
};

type Props = { lines: QuoteLine[]; onSaved: () => void };

/** Renders a quote off screen, saves it as a PNG, and opens it. */
export function QuotePicture({ lines, onSaved }: Props) {
  const svg = useRef<Svg>(null);
  const { rows, height } = layOut(lines);

  const save = useEffectEvent(async (base64: string) => {
    const name = `BookingPriceQuote-${dayjs().format('YYYY-MM-DD-HH-mm-ss')}.png`;
    try {
      await openDownload(await saveDownload(name, fromBase64(base64)));
    } catch {
      showMessage('warning', get('SOMETHING_WENT_WRONG'));
    }
    onSaved();
  });
  useEffect(() => {
    // On native, the SVG can only be exported a moment after it was mounted.
    const timer = setTimeout(
      () =>
        svg.current?.toDataURL((base64) => void save(base64), {
          width: 2 * WIDTH,
          height: 2 * height,
        }),
      300,
    );
    return () => clearTimeout(timer);
  }, [height]);

  return (
    <View aria-hidden style={styles.offScreen}>
      <Svg ref={svg} width={WIDTH} height={height}>
        <Rect width={WIDTH} height={height} fill={colors.white} />
        {rows.flatMap(({ line, texts, top }, index) => [
          ...texts.map((text, row) => (
            <Text
              key={`${index} ${row}`}
              x={MARGIN}
              y={top + (row + 0.75) * LINE_HEIGHT}
              {...textStyle(line)}
            >
              {text}
            </Text>
          )),
          'price' in line && (
            <Text
              key={index}
              x={WIDTH - MARGIN}
              y={top + 0.75 * LINE_HEIGHT}
              textAnchor="end"
              {...textStyle(line)}
              fill={line.kind === 'total' ? colors.red : colors.dusky}
            >
              {[line.extra, line.price].filter(Boolean).join('   ')}
            </Text>
          ),
        ])}
      </Svg>
    </View>
  );
}

const { colors } = theme;

// Use a system font: the app's own fonts aren't available in the picture.
const textStyle = ({ kind }: QuoteLine) => ({
  fontFamily: 'sans-serif',
  fontSize: kind === 'total' ? 20 : 15,
  fontWeight: kind === 'heading' || kind === 'total' ? ('bold' as const) : ('normal' as const),
  fill: kind === 'heading' || kind === 'total' ? colors.dusky : colors.darkGray,
});

const styles = StyleSheet.create({
  offScreen: { position: 'absolute', left: -10_000, top: 0 },
});
