import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  chartStyles,
  DonutChart,
  LegendSwatch,
  Section,
  Text,
  useIsLargeText,
  type ChartStyle,
  type Slice,
} from '@/components';
import { BookingType } from '@/core/constants';
import { hasFields } from '@/core/hasFields';
import { theme } from '@/core/theme';
import { get, type TextKey } from '@/i18n';
import { BookingRules } from '@/store/bookings/rules';
import { shownLanguage } from '@/store/languages/service';
import type { Statistics } from '@/store/user/records';

export const StatisticsDetails = ({ figures }: { figures: Statistics }) => (
  <>
    <Totals figures={figures} />
    <View style={styles.details}>
      <Text tag="h3" role="heading" style={styles.heading}>
        {get('DETAILS')}
      </Text>
      <View style={styles.line} />
    </View>
    <BookingTypes counts={figures.booking_type ?? {}} />
    <Ratings feedbacks={figures.feedbacks} />
    <Languages languages={figures.top_language ?? []} />
  </>
);

/** The number of low ratings for each booking type. The server sends null instead of 0. */
const lowRatings = (feedbacks?: Statistics['feedbacks'] | null) =>
  (feedbacks?.low_rating ?? [])
    .filter(hasFields)
    .map(({ type, total }) => ({ type, total: total ?? 0 }));

const lowTotal = (feedbacks?: Statistics['feedbacks'] | null) =>
  lowRatings(feedbacks).reduce((sum, { total }) => sum + total, 0);

const Totals = ({ figures }: { figures: Statistics }) => {
  const { received, accepted, exclusive, non_exclusive, feedbacks } = figures;
  const tiles: [caption: string, total?: number][] = [
    ['RECEIVED', received],
    ['ACCEPTED', accepted],
    ['EXCLUSIVE_JOB_OFFERED', exclusive?.received],
    ['EXCLUSIVE_JOB_ACCEPTED', exclusive?.accepted],
    ['NON_EXCLUSIVE_JOB_OFFERED', non_exclusive?.received],
    ['NON_EXCLUSIVE_JOB_ACCEPTED', non_exclusive?.accepted],
    ['POSITIVE_FEEDBACK2', feedbacks?.positive],
    ['LOW_FEEDBACK', lowTotal(feedbacks)],
  ];
  // In large text, long captions need the full width.
  const flexBasis = useIsLargeText() ? '100%' : '45%';
  return (
    <View style={styles.tiles}>
      {tiles.map(([caption, total]) => (
        <View key={caption} accessible style={[styles.tile, { flexBasis }]}>
          <Text tag="h1" style={styles.number}>
            {total ?? 0}
          </Text>
          <Text style={styles.total}>{get('TOTAL')}</Text>
          <Text style={styles.caption}>{get(caption)}</Text>
        </View>
      ))}
    </View>
  );
};

const typeColors = new Map<string, ChartStyle>([
  ['phone', chartStyles.blue],
  ['physical', chartStyles.red],
  ['video', chartStyles.yellow],
  ['text', chartStyles.violet],
]);

const typesWithShortName = ['phone', 'physical', 'video'];

const typeName = (type: string) =>
  typesWithShortName.includes(type)
    ? get(`${type.toUpperCase()}_SHORT`)
    : BookingRules.bookingType(type === 'text' ? BookingType.textTranslations : type) || type;

const sessionsText = (count: number) => `${count} ${get('SESSIONS')}`;

type ChartProps = { title: TextKey; total: number; slices: Slice[]; children: ReactNode };

const Chart = ({ title, total, slices, children }: ChartProps) => (
  <Section title={get(title)}>
    <View style={styles.sum}>
      <Text style={styles.label}>{get('TOTAL_SESSIONS')}</Text>
      <Text style={styles.value}>{sessionsText(total)}</Text>
    </View>
    <View style={styles.chart}>
      <DonutChart slices={slices} />
      <View style={styles.legend}>{children}</View>
    </View>
  </Section>
);

const BookingTypes = ({ counts }: { counts: Statistics['booking_type'] }) => {
  const slices = Object.entries(counts).map(([key, value]) => ({
    key,
    value: value ?? 0,
    style: typeColors.get(key) ?? chartStyles.gray,
  }));
  const total = slices.reduce((sum, { value }) => sum + value, 0);
  return (
    <Chart title="BOOKING_TYPES" total={total} slices={slices}>
      {slices.map(({ key, value, style }) => (
        <Entry key={key} style={style} title={typeName(key)} text={sessionsText(value)} />
      ))}
    </Chart>
  );
};

const Ratings = ({ feedbacks }: { feedbacks?: Statistics['feedbacks'] | null }) => {
  const low = lowTotal(feedbacks);
  const positive = feedbacks?.positive ?? 0;
  const slices = [
    { key: 'low', value: low, style: chartStyles.red },
    { key: 'positive', value: positive, style: chartStyles.blue },
  ];
  return (
    <Chart title="FEEDBACK" total={feedbacks?.total ?? 0} slices={slices}>
      <Entry style={chartStyles.red} title={get('LOW_FEEDBACK')} text={sessionsText(low)} />
      {lowRatings(feedbacks).map(({ type, total }) => {
        const name = typeName(type);
        const share = percent(total, low, Math.ceil);
        return (
          <Entry key={type} title={name} text={`${total} | ${share}% ${get('OF_ALL')} ${name}`} />
        );
      })}
      <Entry
        style={chartStyles.blue}
        title={get('POSITIVE_FEEDBACK2')}
        text={sessionsText(positive)}
      />
    </Chart>
  );
};

const percent = (part: number, whole: number, round: (share: number) => number) =>
  whole ? round((part * 100) / whole) : 0;

type EntryProps = { title: string; text: string; style?: ChartStyle };

const Entry = ({ title, text, style }: EntryProps) => (
  <View accessible style={styles.entry}>
    {style ? <LegendSwatch style={style} /> : <View style={styles.square} />}
    <View style={styles.words}>
      <Text style={styles.value}>{title}</Text>
      <Text style={styles.label}>{text}</Text>
    </View>
  </View>
);

const Languages = ({ languages }: { languages: Statistics['top_language'] }) => {
  const headings = ['RANKED', 'LANGUAGE', 'TOTAL_BOOKED', 'SESSIONS'].map((key) => get(key));
  return (
    <Section title={`10 ${get('MOST_POPULAR_LANGUAGES')}`}>
      <Row isHeading cells={[...headings, '%']} />
      {languages.filter(hasFields).map(({ name, total, completed }, index) => (
        <Row
          key={name}
          cells={[
            index + 1,
            shownLanguage(name),
            total ?? 0,
            completed ?? 0,
            percent(completed ?? 0, total, Math.round),
          ]}
        />
      ))}
    </Section>
  );
};

const widths = [1, 2.2, 1.5, 1.7, 0.8];

const Row = ({ cells, isHeading }: { cells: (string | number)[]; isHeading?: boolean }) => (
  <View accessible={!isHeading} style={styles.row}>
    {cells.map((cell, index) => (
      <Text
        key={index}
        tag={isHeading ? 'h6' : 'h4'}
        style={[
          { flex: widths[index] },
          isHeading ? styles.label : styles.value,
          index > 1 && styles.right,
        ]}
      >
        {cell}
      </Text>
    ))}
  </View>
);

const { colors, fonts, borderColors } = theme;

const styles = StyleSheet.create({
  tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
  tile: {
    flexGrow: 1,
    alignItems: 'center',
    padding: 14,
    borderRadius: 14,
    backgroundColor: colors.lightGrey,
  },
  number: { color: colors.primary, fontFamily: fonts.bold },
  total: { color: colors.dusky, fontFamily: fonts.bold },
  caption: { textAlign: 'center', color: colors.darkGray },
  details: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  heading: { color: colors.dusky, fontFamily: fonts.bold },
  line: { flex: 1, height: 1, backgroundColor: borderColors.dark },
  sum: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', gap: 8 },
  label: { color: colors.darkGray },
  value: { color: colors.dusky, fontFamily: fonts.bold },
  chart: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 16 },
  legend: { flexGrow: 1, flexBasis: 130, gap: 10 },
  entry: { flexDirection: 'row', gap: 10 },
  square: { width: 10, height: 10, margin: 7, backgroundColor: colors.dusky },
  words: { flex: 1 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  right: { textAlign: 'right' },
});
