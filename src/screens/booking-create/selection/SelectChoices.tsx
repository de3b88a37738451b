/*
 * Turns choices, given as a list or as a record, into flat lines, filters them by the search text
 * and shows them in a `ChoiceList`. A choice whose name is an object becomes a heading, followed
 * by its members as choices of their own. `useSelection` holds the selection apart from the lines,
 * so filtering changes what is shown and not what is chosen. The duration picker uses the same
 * hook for a fixed list, without search or groups.
 */
import { useMemo, useState } from 'react';
import { StyleSheet } from 'react-native';
import { Icon, ListItem } from '@/components';
import { BOOKING_DURATIONS } from '@/core/constants';
import { matchesSearch } from '@/core/matchesSearch';
import { theme } from '@/core/theme';
import type { Duration } from '../parts/choose';
import { ChoiceList, choiceStyles } from './ChoiceList';
import { useSelection, type PickerType } from './useSelection';
import { PickerFrame, SearchField } from './PickerFrame';

type Choice = { id: string | number; name: string | number | Group };

/** The names of several choices, by id. `title` is the heading above them. */
type Group = { title: string; [id: string]: string };

/**
 * `choice` is what a tap selects and `text` is what the user reads. `kind` decides whether a line
 * is drawn as a heading, inset as a member or shown plainly.
 */
type ChoiceLine = {
  choice: Choice;
  text: string;
  kind: 'choice' | 'groupHeading' | 'groupMember';
};

/**
 * The test for null is needed because `typeof null` is 'object', too.
 */
const isGroup = (name: Choice['name']): name is Group =>
  typeof name === 'object' && name !== null && Object.keys(name).length > 0;

/**
 * The heading keeps the whole group as its choice, while each member gets a new choice with a
 * plain text as its name.
 */
const linesOfGroup = (choice: Choice, group: Group): ChoiceLine[] => [
  { choice, text: group.title, kind: 'groupHeading' },
  // Show the title twice: as the heading of the group, and below it as a choice for the user.
  ...Object.entries(group)
    .filter(([, name]) => name !== 'title')
    .map(([key, name]): ChoiceLine => {
      // The title has no id of its own, so its text serves as one: `title: 'Grown-ups'` gives the
      // id 'Grown-ups', while `a1: 'Alone'` gives 'a1'.
      const id = key === 'title' ? name : key;
      return { choice: { id, name }, text: name, kind: 'groupMember' };
    }),
];

/**
 * Keeps the order of the choices. A choice can give no line, one line or, as a group, several.
 */
const linesOf = (choices: readonly Choice[], searchText: string): ChoiceLine[] =>
  choices.flatMap((choice) => {
    const { name } = choice;
    // Hide groups during a search, which only finds single choices.
    if (isGroup(name)) return searchText ? [] : linesOfGroup(choice, name);
    // A missing name becomes an empty text instead of the word 'null' or 'undefined'.
    const text = String(name ?? '');
    return matchesSearch(text, searchText) ? { choice, text, kind: 'choice' } : [];
  });

/**
 * A record such as `{ SE: 'Sweden' }` becomes `[{ id: 'SE', name: 'Sweden' }]`. Its ids are always
 * strings, even if they look like numbers.
 */
const toList = (choices: Props['choices']): readonly Choice[] =>
  Array.isArray(choices)
    ? (choices as Choice[])
    : Object.entries(choices as Record<string, string>).map(([id, name]) => ({ id, name }));

type Props = {
  /** The text itself, not a translation key. */
  title: string;
  /** The choices as a list, or as an object with their names by id. */
  choices: readonly Choice[] | Record<string, string>;
  initialChoices?: readonly Choice[];
  pickerType: PickerType;
  /** The id of a choice such as "All", which can't be combined with others. */
  exclusiveId?: Choice['id'];
  onFinish(chosen: Choice[]): void;
  onClose?(chosen: Choice[]): void;
};

/**
 * Compared with the number of choices, not of lines, so a group counts once: 10 choices show no
 * search field, 11 do.
 */
const MAX_WITHOUT_SEARCH = 10;

const keyOf = ({ id }: Choice) => String(id);
/** The id alone isn't unique: two groups can contain the same one. */
const keyOfLine = ({ choice, text, kind }: ChoiceLine) => `${kind} ${keyOf(choice)} ${text}`;

export function SelectChoices({
  title,
  choices,
  initialChoices,
  pickerType,
  exclusiveId,
  onFinish,
  onClose,
}: Props) {
  const [text, setText] = useState('');
  const all = useMemo(() => toList(choices), [choices]);
  // Depends on the identity of `choices`: a caller that passes a new object on each render makes
  // both memos run again.
  const lines = useMemo(() => linesOf(all, text), [all, text]);
  const { isSelected, select, confirm } = useSelection({
    scene: 'selectChoices',
    type: pickerType,
    initial: initialChoices,
    keyOf,
    onFinish,
    onClose,
    canBeNone: true,
    // A strict comparison: for choices from a record, `exclusiveId` must be a string as well.
    isExclusive: ({ id }) => id === exclusiveId,
  });
  return (
    <PickerFrame title={title} isTitleTranslationCode={false} hideUrgentInfoBox onDone={confirm}>
      {all.length > MAX_WITHOUT_SEARCH && <SearchField text={text} onChange={setText} />}
      <ChoiceList
        choices={lines}
        keyOf={keyOfLine}
        titleOf={(line) => line.text}
        isSelected={({ choice }) => isSelected(choice)}
        onSelect={({ choice }) => select(choice)}
        type={pickerType}
        search={text}
        renderChoice={(line) =>
          line.kind === 'groupHeading' ? (
            <GroupHeading title={line.text} isSelected={isSelected(line.choice)} />
          ) : undefined
        }
        isInset={({ kind }) => kind === 'groupMember'}
      />
    </PickerFrame>
  );
}

/**
 * The check mark follows the group's own choice, not whether one of its members is selected.
 */
const GroupHeading = ({ title, isSelected }: { title: string; isSelected: boolean }) => (
  <ListItem
    title={title}
    titleTag="h3"
    listItemContainerStyle={[choiceStyles.row, styles.heading]}
    listItemTitleStyle={styles.title}
    renderRightComponent={() =>
      isSelected && <Icon name="ios-checkmark" size={30} color={theme.colors.primary} />
    }
  />
);

type DurationProps = { selectionsHandler: (duration: Duration) => void };

export function SelectDuration({ selectionsHandler }: DurationProps) {
  const { listProps } = useSelection<Duration>({
    scene: 'selectDuration',
    type: 'single',
    keyOf: ({ value }) => String(value),
    // The hook passes a list even for a single choice, so unpack its first entry.
    onFinish: ([duration]) => selectionsHandler(duration),
  });
  return (
    <PickerFrame title="DURATION">
      <ChoiceList {...listProps} choices={BOOKING_DURATIONS} titleOf={({ label }) => label} />
    </PickerFrame>
  );
}

const styles = StyleSheet.create({
  heading: { backgroundColor: theme.colors.lightGrey },
  title: { color: theme.colors.dusky, fontFamily: theme.fonts.bold },
});
