import { useRef, useState, type ReactNode } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { dayOf, momentAt, type Dayjs } from '@/core/dates';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { Icon } from '../basics/Icon';
import { Text, useIsLargeText } from '../basics/Text';
import { MonthGrid, type MarkedDates } from '../calendars/MonthlyCalendar';
import { useWriteDay } from '../calendars/period';
import { ListItem } from '../lists/ListItem';
import { BottomSheet, type BottomSheetHandle } from '../overlays/BottomSheet';
import { SwitchMark } from './CheckBox';
import { DatePicker, type DatePickerHandle } from './DatePicker';
import { RequiredMark } from './Field';
import { TagChip, TagInputStyles } from './TagChip';

type RowProps = {
  title: string;
  value?: string | number | null;
  isRequired?: boolean;
  /** Marks the field as missing. */
  isMissing?: boolean;
  /** A text under the title. */
  note?: string;
  /** Shows the note as a warning. */
  isWrong?: boolean;
  onPress?: () => void;
  role?: 'button' | 'switch';
  isOn?: boolean;
  /** Shown at the end of the row, instead of an arrow. */
  end?: ReactNode;
};

/** A row of a form, with the title and the value of a field. Usually it opens a picker. */
export const Row = ({
  title,
  value,
  isRequired,
  isMissing,
  note = isMissing ? get('STILL_MISSING') : undefined,
  isWrong = isMissing,
  onPress,
  role,
  isOn,
  end,
}: RowProps) => {
  const isLargeText = useIsLargeText();
  const isFilled = value !== undefined && value !== null && value !== '';
  const shown = isFilled && (
    <Text tag="h3" style={[styles.value, !isLargeText && styles.beside]}>
      {value}
    </Text>
  );
  return (
    <ListItem
      onPress={onPress}
      role={role}
      checked={isOn}
      accessibilityLabel={[title, isFilled && value, note].filter(Boolean).join(', ')}
      accessibilityHint={isRequired && !isFilled ? get('REQUIRED') : undefined}
      listItemContainerStyle={[styles.row, isWrong && styles.wrong]}
      rightComponentStyle={styles.end}
      renderTitleComponent={() => (
        <>
          <Text tag="h3" style={styles.title}>
            {/* The zero-width space lets titles such as "Address/Place" wrap after the slash. */}
            {title.replaceAll('/', '/\u200b')}
            {isRequired && !isFilled && <RequiredMark tag="h3" />}
          </Text>
          {isLargeText && shown}
          {!!note && (
            <Text tag="h4" aria-live="polite" style={isWrong ? styles.warning : styles.note}>
              {note}
            </Text>
          )}
        </>
      )}
      renderRightComponent={() => (
        <View style={styles.values}>
          {!isLargeText && shown}
          {end ??
            (!!onPress && <Icon name="chevron-forward" size={18} color={theme.colors.iron} />)}
        </View>
      )}
      renderSeparatorComponent={Line}
    />
  );
};

const Line = () => <View style={styles.line} />;

type SwitchProps = { title: string; isOn: boolean; onPress: () => void; note?: string };

export const SwitchRow = ({ isOn, ...row }: SwitchProps) => (
  <Row {...row} role="switch" isOn={isOn} end={<SwitchMark isOn={isOn} />} />
);

type DayProps = Pick<RowProps, 'title' | 'isRequired' | 'isMissing'> & {
  /** "YYYY-MM-DD". */
  day: string | null;
  minimum?: string;
  /** Days on which interpreters are available. They get a dot. */
  free?: string[];
  onChange: (day: string) => void;
  /** Called when the row is pressed, instead of opening the calendar. */
  onPress?: () => void;
};

/** A date field, which opens a calendar. One tap selects a day. */
export function DayRow({ day, minimum, free = [], onChange, onPress, ...row }: DayProps) {
  const writeDay = useWriteDay();
  const sheet = useRef<BottomSheetHandle>(null);
  const [openings, setOpenings] = useState(0);
  const { height } = useWindowDimensions();
  const marked: MarkedDates = Object.fromEntries(free.map((each) => [each, { marked: true }]));
  return (
    <>
      <Row
        {...row}
        value={day && writeDay(momentAt(day, '12:00'))}
        onPress={
          onPress ??
          (() => {
            setOpenings(openings + 1);
            sheet.current?.open();
          })
        }
      />
      <BottomSheet ref={sheet} label={row.title} height={Math.min(height * 0.85, 450)}>
        <ScrollView>
          <MonthGrid
            key={openings}
            start={day || dayOf()}
            minimumDate={minimum}
            markedDates={day ? { ...marked, [day]: { ...marked[day], selected: true } } : marked}
            describe={(each) => (free.includes(each) ? [get('HIGHEST_PROBABILITY')] : [])}
            onPressDay={(chosen) => {
              onChange(chosen);
              sheet.current?.close();
            }}
          />
          {free.length > 0 && (
            <View style={styles.legend}>
              <View style={styles.dot} />
              <Text style={styles.words}>{get('HIGHEST_PROBABILITY')}</Text>
            </View>
          )}
        </ScrollView>
      </BottomSheet>
    </>
  );
}

type MomentProps = Omit<RowProps, 'onPress' | 'end'> & {
  mode: 'date' | 'time' | 'datetime';
  /** The moment that the picker shows when it opens. */
  moment: Dayjs;
  minimum?: Dayjs;
  /** Called with "YYYY-MM-DD", "HH:mm" or "YYYY-MM-DD HH:mm". */
  onChange: (text: string) => void;
  /** Called when the row is pressed, instead of opening the picker. */
  onPress?: () => void;
  disabled?: boolean;
};

/** A field for a date, a time, or both. */
export const MomentRow = ({
  mode,
  moment,
  minimum,
  onChange,
  onPress,
  disabled,
  ...row
}: MomentProps) => {
  const writeDay = useWriteDay();
  const picker = useRef<DatePickerHandle>(null);
  return (
    <>
      <Row
        {...row}
        value={row.value ?? writeDay(moment, mode === 'date' ? undefined : 'HH:mm')}
        onPress={disabled ? undefined : (onPress ?? (() => picker.current?.onPressDate()))}
      />
      <DatePicker
        hideText
        mode={mode}
        date={moment}
        minimumDate={minimum}
        onDateChange={onChange}
        onRef={(field) => void (picker.current = field)}
      />
    </>
  );
};

type TagsProps = {
  label?: string;
  isRequired?: boolean;
  isMissing?: boolean;
  options?: readonly Option[] | null;
  onPress: () => void;
  /** Called with the name of the pressed tag. */
  removeTags: (name: string) => void;
};

/** A field for several choices. Pressing a choice removes it. */
export const Tags = ({ label = '', options, onPress, removeTags, ...row }: TagsProps) => {
  const tags = Array.isArray(options) ? (options as readonly Option[]) : [];
  return (
    <View>
      <Row {...row} title={label} value={tags.length || undefined} onPress={onPress} />
      {tags.length > 0 && (
        <View style={[TagInputStyles.tagContainer, styles.tags]}>
          {tags.map(({ id, name }) => (
            <TagChip key={id} label={name} onPress={() => removeTags(name)} />
          ))}
        </View>
      )}
    </View>
  );
};

/** A choice in a list. Compare choices by `id`, as `name` depends on the user's language. */
export type Option<Id extends string | number = string | number> = { id: Id; name: string };

/**
 * Opens a list with a single choice. With `canBeNone`, pressing the current choice again removes
 * it.
 */
export const chooseOne = <Choice extends Option>(
  choices: readonly Choice[],
  current: Choice | null | undefined,
  onChosen: (choice: Choice | undefined) => void,
  { title = get('CHOOSE'), canBeNone = false } = {},
) =>
  Router.open('selectChoices', {
    title,
    choices,
    initialChoices: current ? [current] : [],
    pickerType: 'single',
    onFinish: ([choice]: Choice[]) => {
      if (choice?.name || canBeNone) onChosen(choice);
    },
  });

export const chooseSome = <Choice extends Option>(
  choices: readonly Choice[],
  current: readonly Choice[],
  onChosen: (choices: Choice[]) => void,
  { title = get('CHOOSE'), exclusiveId }: { title?: string; exclusiveId?: Choice['id'] } = {},
) =>
  Router.open('selectChoices', {
    title,
    choices,
    initialChoices: current,
    pickerType: 'multiple',
    exclusiveId,
    onFinish: (chosen: Choice[]) => onChosen(chosen.filter(({ name }) => name)),
  });

const { colors, fonts, textColor, borderColors } = theme;

const styles = StyleSheet.create({
  row: { minHeight: 54, paddingHorizontal: 16, borderLeftWidth: 4, borderLeftColor: 'transparent' },
  wrong: { borderLeftColor: colors.red },
  title: { color: colors.darkGray, fontFamily: fonts.regular },
  note: { color: textColor.dark },
  warning: { color: textColor.danger, fontFamily: fonts.medium },
  end: { maxWidth: '62%' },
  values: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  value: { flexShrink: 1, color: colors.dusky, fontFamily: fonts.bold },
  beside: { textAlign: 'right' },
  line: { height: 1, marginLeft: 20, backgroundColor: borderColors.light },
  legend: { flexDirection: 'row', alignItems: 'center', gap: 8, padding: 20 },
  dot: { width: 6, height: 6, borderRadius: 3, backgroundColor: colors.primary },
  words: { flexShrink: 1, color: colors.darkGray },
  tags: { paddingHorizontal: 20, paddingBottom: 12 },
});
