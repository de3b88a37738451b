import { memo, useCallback, useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button, PressArea, RecordList, Text } from '@/components';
import { theme } from '@/core/theme';
import { get } from '@/i18n';

/** Its ends are "YYYY-MM-DD HH:mm:ss". */
export type ListedPeriod = { id: number; from: string; to: string; note?: string };

type Row = ListedPeriod & { isChosen: boolean };

type Props = {
  periods: ListedPeriod[];
  chosenId: number | undefined;
  onPress: (id: number) => void;
  onAdd: () => void;
  /** What can be done with the chosen one. */
  actions: Action[];
  isLoading: boolean;
  onRefresh: () => void;
  error?: string;
  /** How far the button to add one floats above the list's end. */
  addButtonBottom?: number;
};

/** Periods of which one can be chosen, to be changed or deleted. */
export function PeriodList({ periods, chosenId, onPress, actions, ...list }: Props) {
  const rows = useMemo(
    () => periods.map((period): Row => ({ ...period, isChosen: period.id === chosenId })),
    [periods, chosenId],
  );
  const draw = useCallback((row: Row) => <PeriodRow row={row} onPress={onPress} />, [onPress]);
  return (
    <>
      <RecordList items={rows} renderItem={draw} emptyText={get('NO_DATA')} {...list} />
      {rows.some(({ isChosen }) => isChosen) && <ActionBar actions={actions} />}
    </>
  );
}

type EndProps = { label: string; moment: string | null; isChosen: boolean };

const End = ({ label, moment, isChosen }: EndProps) => (
  <View style={styles.end}>
    <Text style={[styles.label, isChosen && styles.onChosen]}>{`${label}:`}</Text>
    <Text tag="h3" style={styles.date}>
      {moment?.slice(0, 10)}
    </Text>
    <Text tag="h3" style={styles.time}>
      {moment?.slice(11, 16)}
    </Text>
  </View>
);

type RowProps = { row: Row; onPress: (id: number) => void };

const PeriodRow = memo(function PeriodRow({ row, onPress }: RowProps) {
  const { id, from, to, note, isChosen } = row;
  return (
    <PressArea
      aria-selected={isChosen}
      aria-pressed={isChosen}
      onPress={() => onPress(id)}
      style={[styles.row, isChosen && styles.chosen]}
    >
      <View style={styles.ends}>
        <End label={get('FROM')} moment={from} isChosen={isChosen} />
        <View style={[styles.divider, isChosen && styles.darkDivider]} />
        <End label={get('TO')} moment={to} isChosen={isChosen} />
      </View>
      {note !== undefined && (
        <Text style={[styles.label, isChosen && styles.onChosen]}>{note}</Text>
      )}
    </PressArea>
  );
});

const { colors, fonts, textColor, borderColors } = theme;

const looks = {
  DELETE: { color: 'danger', iconName: 'close' },
  UPDATE: { color: 'gray', iconName: 'create-outline' },
};

type Action = { name: keyof typeof looks; onPress: () => void };

/** What can be done with the entry that is chosen in a list. */
const ActionBar = ({ actions }: { actions: Action[] }) => (
  <View style={styles.bar}>
    {actions.map(({ name, onPress }) => (
      <Button
        key={name}
        block
        noMargin
        noRound
        size="small"
        textColor="light"
        iconPosition="top"
        title={get(name)}
        onPress={onPress}
        {...looks[name]}
      />
    ))}
  </View>
);

const styles = StyleSheet.create({
  row: {
    gap: 10,
    paddingVertical: 14,
    paddingHorizontal: 20,
    borderBottomWidth: 1,
    borderColor: borderColors.medium,
    backgroundColor: colors.white,
  },
  chosen: { backgroundColor: colors.blue },
  ends: { flexDirection: 'row', justifyContent: 'space-between' },
  end: { width: '45%', gap: 2 },
  divider: { width: 1, backgroundColor: borderColors.medium },
  darkDivider: { backgroundColor: borderColors.dark },
  label: { color: textColor.dark },
  onChosen: { color: colors.dusky },
  date: { color: colors.dusky, fontFamily: fonts.bold },
  time: { color: colors.dusky },
  bar: { flexDirection: 'row', flexWrap: 'wrap', minHeight: 70 },
});
