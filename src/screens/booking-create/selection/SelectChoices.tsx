import { useMemo, useState } from 'react';
import { StyleSheet } from 'react-native';
import { Icon, ListItem } from '@/components';
import { BOOKING_DURATIONS } from '@/core/constants';
import { matchesSearch } from '@/core/matchesSearch';
import { theme } from '@/core/theme';
import type { Duration } from '../parts/choose';
import { ChoiceList, useSelection, choiceStyles, type PickerType } from './ChoiceList';
import { PickerFrame, SearchField } from './PickerFrame';

type Choice = { id: string | number; name: string | number | Group };

/** A group of choices: names by id. `title` is its heading, and a choice as well. */
type Group = { title: string; [id: string]: string };

/** A row of the list. `member` is a choice in a group. */
type ChoiceLine = { choice: Choice; text: string; kind: 'choice' | 'heading' | 'member' };

const isGroup = (name: Choice['name']): name is Group =>
  typeof name === 'object' && name !== null && Object.keys(name).length > 0;

/** Returns the choices as a list. They can also be given as a record of names by id. */
const listOf = (choices: readonly Choice[] | Record<string, string>): readonly Choice[] =>
  Array.isArray(choices)
    ? (choices as Choice[])
    : Object.entries(choices as Record<string, string>).map(([id, name]) => ({ id, name }));

const linesOf = (choices: readonly Choice[], text: string): ChoiceLine[] =>
  choices.flatMap((choice): ChoiceLine[] => {
    const { name } = choice;
    if (!isGroup(name))
      return matchesSearch(String(name ?? ''), text)
        ? [{ choice, text: String(name ?? ''), kind: 'choice' }]
        : [];
    if (text) return [];
    const members = Object.entries(name).filter(([, value]) => value !== 'title');
    return [
      { choice, text: name.title, kind: 'heading' },
      ...members.map(([key, value]): ChoiceLine => {
        const member = { id: key === 'title' ? value : key, name: value };
        return { choice: member, text: value, kind: 'member' };
      }),
    ];
  });

type Props = {
  /** The text itself, not a translation key. */
  title: string;
  choices: readonly Choice[] | Record<string, string>;
  initialChoices?: readonly Choice[];
  pickerType: PickerType;
  /** The id of a choice such as "All", which can't be combined with others. */
  exclusiveId?: Choice['id'];
  onFinish(chosen: Choice[]): void;
  onClose?(chosen: Choice[]): void;
};

/** Longer lists have a search field. */
const LONG_LIST = 10;

const keyOf = ({ id }: Choice) => String(id);
/** Identifies a row by its kind, id and text, because two groups can contain the same id. */
const keyOfLine = ({ choice, text, kind }: ChoiceLine) => `${kind} ${keyOf(choice)} ${text}`;

/** A picker for any list of choices. */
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
  const all = useMemo(() => listOf(choices), [choices]);
  const lines = useMemo(() => linesOf(all, text), [all, text]);
  const { isChosen, choose, done } = useSelection({
    scene: 'selectChoices',
    type: pickerType,
    initial: initialChoices,
    keyOf,
    onFinish,
    onClose,
    canBeNone: true,
    isExclusive: ({ id }) => id === exclusiveId,
  });
  return (
    <PickerFrame title={title} isTitleTranslationCode={false} hideUrgentInfoBox onDone={done}>
      {all.length > LONG_LIST && <SearchField text={text} onChange={setText} />}
      <ChoiceList
        choices={lines}
        keyOf={keyOfLine}
        titleOf={(line) => line.text}
        isChosen={({ choice }) => isChosen(choice)}
        onChoose={({ choice }) => choose(choice)}
        type={pickerType}
        search={text}
        renderChoice={(line) =>
          line.kind === 'heading' ? (
            <Heading title={line.text} isChosen={isChosen(line.choice)} />
          ) : undefined
        }
        isInset={({ kind }) => kind === 'member'}
      />
    </PickerFrame>
  );
}

const Heading = ({ title, isChosen }: { title: string; isChosen: boolean }) => (
  <ListItem
    title={title}
    titleTag="h3"
    listItemContainerStyle={[choiceStyles.row, styles.heading]}
    listItemTitleStyle={styles.title}
    renderRightComponent={() =>
      isChosen && <Icon name="ios-checkmark" size={30} color={theme.colors.primary} />
    }
  />
);

type DurationProps = { selectionsHandler: (duration: Duration) => void };

export function SelectDuration({ selectionsHandler }: DurationProps) {
  const { list } = useSelection<Duration>({
    scene: 'selectDuration',
    type: 'single',
    keyOf: ({ value }) => String(value),
    onFinish: ([duration]) => selectionsHandler(duration),
  });
  return (
    <PickerFrame title="DURATION">
      <ChoiceList {...list} choices={BOOKING_DURATIONS} titleOf={({ label }) => label} />
    </PickerFrame>
  );
}

const styles = StyleSheet.create({
  heading: { backgroundColor: theme.colors.lightGrey },
  title: { color: theme.colors.dusky, fontFamily: theme.fonts.bold },
});
