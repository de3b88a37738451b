import { useEffect, useEffectEvent, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { Rect, Text } from 'react-native-svg';
import { dayjs } from '@/core/dates';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { fromBase64 } from '@/platform/base64';
import { documentCacheFolder, writeFile } from '@/platform/files';
import { openFetched, showMessage } from '@/store/kit';
import type { QuoteLine } from './PriceQuoteView';

const WIDTH = 600;
const MARGIN = 20;
/** Letters that fit beside a price, and into a whole line. */
const [BESIDE, WHOLE] = [52, 76];
const LINE = 22;

const wrapped = (text: string, letters: number) => {
  const lines = [''];
  // The name of a file may have no blank at all.
  for (const word of text.match(new RegExp(`\\S{1,${letters}}`, 'g')) ?? []) {
    const longer = `${lines.at(-1)} ${word}`.trim();
    if (longer.length > letters) lines.push(word);
    else lines[lines.length - 1] = longer;
  }
  return lines;
};

/** One under the other, as high as their texts need it. */
const laidOut = (lines: QuoteLine[]) => {
  let bottom = MARGIN;
  const rows = lines.map((line) => {
    const texts = wrapped(line.text, 'price' in line ? BESIDE : WHOLE);
    const top = bottom + (line.kind === 'line' ? 0 : LINE / 2);
    bottom = top + texts.length * LINE;
    return { line, texts, top };
  });
  return { rows, height: bottom + MARGIN };
};

type Props = { lines: QuoteLine[]; onSaved: () => void };

/** Draws a quote out of sight, and shows it as a picture that can be kept and passed on. */
export function QuotePicture({ lines, onSaved }: Props) {
  const drawing = useRef<Svg>(null);
  const { rows, height } = laidOut(lines);

  const save = useEffectEvent(async (base64: string) => {
    const path = `${documentCacheFolder}/BookingPriceQuote-${dayjs().format('YYYY-MM-DD-HH-mm-ss')}.png`;
    try {
      await writeFile(path, fromBase64(base64));
      await openFetched(path);
    } catch {
      showMessage('warning', get('SOMETHING_WENT_WRONG'));
    }
    onSaved();
  });
  useEffect(() => {
    // Phones draw it a moment after it is there.
    const timer = setTimeout(
      () =>
        drawing.current?.toDataURL((base64) => void save(base64), {
          width: 2 * WIDTH,
          height: 2 * height,
        }),
      300,
    );
    return () => clearTimeout(timer);
  }, [height]);

  return (
    <View aria-hidden style={styles.outOfSight}>
      <Svg ref={drawing} width={WIDTH} height={height}>
        <Rect width={WIDTH} height={height} fill={colors.white} />
        {rows.flatMap(({ line, texts, top }, index) => [
          ...texts.map((text, row) => (
            <Text key={`${index} ${row}`} x={MARGIN} y={top + (row + 0.75) * LINE} {...look(line)}>
              {text}
            </Text>
          )),
          'price' in line && (
            <Text
              key={index}
              x={WIDTH - MARGIN}
              y={top + 0.75 * LINE}
              textAnchor="end"
              {...look(line)}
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

// A picture has none of the app's fonts.
const look = ({ kind }: QuoteLine) => ({
  fontFamily: 'sans-serif',
  fontSize: kind === 'total' ? 20 : 15,
  fontWeight: kind === 'heading' || kind === 'total' ? ('bold' as const) : ('normal' as const),
  fill: kind === 'heading' || kind === 'total' ? colors.dusky : colors.darkGray,
});

const styles = StyleSheet.create({
  outOfSight: { position: 'absolute', left: -10_000, top: 0 },
});
