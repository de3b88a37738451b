import { useCallback } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button, PressArea, RecordList, Text } from '@/components';
import { theme } from '@/core/theme';
import { get } from '@/i18n';

/** `from` and `to` are "YYYY-MM-DD HH:mm:ss". */
export type ListedPeriod = { id: number; from: string; to: string; note?: string };

type Row = ListedPeriod & { isSelected: boolean };

type Props = {
  periods: ListedPeriod[];
  selectedId: number | undefined;
  onPress: (id: number) => void;
  onAdd: () => void;
  actions: Action[];
  isLoading: boolean;
  onRefresh: () => void;
  error?: string;
  addButtonBottom?: number;
};

export function PeriodList({ periods, selectedId, onPress, actions, ...list }: Props) {
  const rows = periods.map((period): Row => ({ ...period, isSelected: period.id === selectedId }));
  const renderRow = useCallback((row: Row) => <PeriodRow row={row} onPress={onPress} />, [onPress]);
  return (
    <>
      <RecordList items={rows} renderItem={renderRow} emptyText={get('NO_DATA')} {...list} />
      {rows.some(({ isSelected }) => isSelected) && <ActionBar actions={actions} />}
    </>
  );
}

type EndProps = { label: string; moment: string | null; isSelected: boolean };

const End = ({ label, moment, isSelected }: EndProps) => (
  <View style={styles.end}>
    <Text style={[styles.label, isSelected && styles.onSelected]}>{`${label}:`}</Text>
    <Text tag="h3" style={styles.date}>
      {moment?.slice(0, 10)}
    </Text>
    <Text tag="h3" style={styles.time}>
      {moment?.slice(11, 16)}
    </Text>
  </View>
);

type RowProps = { row: Row; onPress: (id: number) => void };

function PeriodRow({ row, onPress }: RowProps) {
  const { id, from, to, note, isSelected } = row;
  return (
    <PressArea
      aria-selected={isSelected}
      aria-pressed={isSelected}
      onPress={() => onPress(id)}
      style={[styles.row, isSelected && styles.selected]}
    >
      <View style={styles.ends}>
        <End label={get('FROM')} moment={from} isSelected={isSelected} />
        <View style={[styles.divider, isSelected && styles.selectedDivider]} />
        <End label={get('TO')} moment={to} isSelected={isSelected} />
      </View>
      {note !== undefined && (
        <Text style={[styles.label, isSelected && styles.onSelected]}>{note}</Text>
      )}
    </PressArea>
  );
}

const { colors, fonts, textColor, borderColors } = theme;

const buttonStyles = {
  DELETE: { color: 'danger', iconName: 'close' },
  UPDATE: { color: 'gray', iconName: 'create-outline' },
};

type Action = { name: keyof typeof buttonStyles; onPress: () => void };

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
        {...buttonStyles[name]}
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
  selected: { backgroundColor: colors.blue },
  ends: { flexDirection: 'row', justifyContent: 'space-between' },
  end: { width: '45%', gap: 2 },
  divider: { width: 1, backgroundColor: borderColors.medium },
  selectedDivider: { backgroundColor: borderColors.dark },
  label: { color: textColor.dark },
  onSelected: { color: colors.dusky },
  date: { color: colors.dusky, fontFamily: fonts.bold },
  time: { color: colors.dusky },
  bar: { flexDirection: 'row', flexWrap: 'wrap', minHeight: 70 },
});
