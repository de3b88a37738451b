import { useEffect, useState } from 'react';
import { AppStore } from '@/core/appStore';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { useActions, useStore } from '@/store/kit/useStore';
import { translators } from '@/store/translators';
import { isGender, levelTitle, type LevelChoice } from '../parts/levels';
import { ChoiceList } from './ChoiceList';
import { PickerFrame } from './PickerFrame';

type Props = {
  /** The choices that are selected at first. By default, all are. */
  initialValue?: LevelChoice[] | null;
  selectionsHandler(choices: LevelChoice[]): void;
  /**
   * Offers genders as well. If false, the levels in the customer's profile are selected at first,
   * instead of `initialValue`.
   */
  genderEnabled?: boolean;
};

const keyOf = ({ code }: LevelChoice) => code;

const genders = (): LevelChoice[] => [
  { code: 'male', name: get('MALE') },
  { code: 'female', name: get('FEMALE') },
];

/** Levels that were selected before the list of levels had loaded have an id but no code. */
const isSame = (one: LevelChoice, other: LevelChoice) =>
  one.code === other.code || (one.id !== undefined && one.id === other.id);

/** The selection after a tap. The last gender and the last level can't be deselected. */
export const toggleLevel = (chosen: readonly LevelChoice[], choice: LevelChoice): LevelChoice[] => {
  const others = chosen.filter((each) => !isSame(each, choice));
  if (others.length === chosen.length) return [...chosen, choice];
  return others.some((each) => isGender(each) === isGender(choice)) ? others : [...chosen];
};

/** Selects the gender and qualification levels of the interpreter. */
export function SelectTranslatorLevels({
  initialValue,
  selectionsHandler,
  genderEnabled = true,
}: Props) {
  const { levels, isLoading } = useStore(({ translators }) => ({
    levels: translators.translatorLevels,
    isLoading: translators.loading,
  }));
  // Keep the profile as it was when the screen opened: it can be reloaded meanwhile.
  const [customer] = useState(() => AppStore.getState().user.userDetails?.customer_data);
  const setting = customer?.translator_levels_setting;
  const { getTranslatorLevels } = useActions(translators);
  useEffect(() => void getTranslatorLevels(), [getTranslatorLevels]);

  const choices: LevelChoice[] = genderEnabled ? [...genders(), ...levels] : levels;
  const initial =
    !genderEnabled && setting
      ? levels.filter(({ id }) => setting.map(Number).includes(id))
      : (initialValue ?? choices);
  // Undefined until the user changes the selection. Until then, levels that load late are selected
  // as well.
  const [edited, setEdited] = useState<LevelChoice[]>();
  const selected = edited ?? initial;

  return (
    <PickerFrame
      title="INTERPRETERS"
      onDone={() => {
        selectionsHandler([...selected]);
        Router.close('selectTranslatorLevels');
      }}
    >
      <ChoiceList
        choices={choices}
        keyOf={keyOf}
        titleOf={levelTitle}
        isChosen={(choice) => selected.some((each) => isSame(each, choice))}
        onChoose={(choice) => setEdited(toggleLevel(selected, choice))}
        type="multiple"
        isLoading={isLoading}
        onRefresh={genderEnabled ? undefined : getTranslatorLevels}
        headingOf={({ code }) => {
          if (!genderEnabled) return undefined;
          if (code === 'male') return get('GENDER');
          return code === levels[0]?.code ? get('INTERPRETER_LEVELS') : undefined;
        }}
      />
    </PickerFrame>
  );
}
