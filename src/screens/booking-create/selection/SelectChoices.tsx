import { useMemo, useState } from 'react';
import { StyleSheet } from 'react-native';
import { Icon, ListItem } from '@/components';
import { theme } from '@/core/theme';
import { ChoiceList, choiceStyles } from './ChoiceList';
import { linesOf, listOf, type Choice, type ChoiceLine } from './choices';
import { PickerFrame } from './PickerFrame';
import { SearchField } from './SearchField';
import { useSelection, type PickerType } from './useSelection';

type Props = {
  /** Shown as it is. */
  title: string;
  choices: readonly Choice[] | Record<string, string>;
  initialChoices?: readonly Choice[];
  pickerType: PickerType;
  onFinish: (chosen: Choice[]) => void;
  onClose?: (chosen: Choice[]) => void;
};

/** Longer lists can be searched. */
const LONG = 10;

const keyOf = ({ id }: Choice) => String(id);
const keyOfLine = ({ choice, kind }: ChoiceLine) =>
  kind === 'choice' ? keyOf(choice) : `${kind} ${keyOf(choice)}`;

/** Any list that the caller gives. */
export function SelectChoices({ title, choices, pickerType, ...answers }: Props) {
  const [text, setText] = useState('');
  const all = useMemo(() => listOf(choices), [choices]);
  const lines = useMemo(() => linesOf(all, text), [all, text]);
  const { isChosen, choose, done } = useSelection({
    scene: 'selectChoices',
    type: pickerType,
    initial: answers.initialChoices,
    keyOf,
    onFinish: answers.onFinish,
    onClose: answers.onClose,
    canBeNone: true,
  });
  return (
    <PickerFrame title={title} isTitleTranslationCode={false} hideUrgentInfoBox onDone={done}>
      {all.length > LONG && <SearchField text={text} onChange={setText} />}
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

const styles = StyleSheet.create({
  heading: { backgroundColor: theme.colors.lightGrey },
  title: { color: theme.colors.dusky, fontFamily: theme.fonts.bold },
});
