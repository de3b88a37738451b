import { useEffect, useState } from 'react';
import { AppStore } from '@/core/appStore';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { useActions, useStore } from '@/store/kit/useStore';
import { translators } from '@/store/translators';
import { genders, isGender, levelTitle, type LevelChoice } from '../parts/levels';
import { ChoiceList } from './ChoiceList';
import { PickerFrame } from './PickerFrame';

type Props = {
  /** By default, all choices are selected. */
  initialValue?: LevelChoice[] | null;
  selectionsHandler(choices: LevelChoice[]): void;
  /**
   * If false, genders can't be selected, and the levels of the customer's profile are selected at
   * first.
   */
  genderEnabled?: boolean;
};

const keyOf = ({ code }: LevelChoice) => code;

/**
 * Compare ids as well: levels that were selected before the list of levels had loaded have no code.
 */
const isSame = (one: LevelChoice, other: LevelChoice) =>
  one.code === other.code || (one.id !== undefined && one.id === other.id);

/** Selects or deselects a choice. The last gender and the last level can't be deselected. */
export const toggleLevel = (
  selected: readonly LevelChoice[],
  choice: LevelChoice,
): LevelChoice[] => {
  const others = selected.filter((each) => !isSame(each, choice));
  const isSelected = others.length < selected.length;
  if (!isSelected) return [...selected, choice];
  const isLast = !others.some((each) => isGender(each) === isGender(choice));
  return isLast ? [...selected] : others;
};

/** Selects the gender and the qualification levels of the interpreter. */
export function SelectTranslatorLevels({
  initialValue,
  selectionsHandler,
  genderEnabled = true,
}: Props) {
  const { levels, isLoading } = useStore(({ translators }) => ({
    levels: translators.translatorLevels,
    isLoading: translators.loading,
  }));
  // Read the profile only once: if it is reloaded while the picker is open, the selection must not
  // change.
  const [customer] = useState(() => AppStore.getState().user.userDetails?.customer_data);
  const levelsInProfile = customer?.translator_levels_setting;
  const { getTranslatorLevels } = useActions(translators);
  useEffect(() => void getTranslatorLevels(), [getTranslatorLevels]);

  const choices: LevelChoice[] = genderEnabled ? [...genders(), ...levels] : levels;
  const initial =
    !genderEnabled && levelsInProfile
      ? levels.filter(({ id }) => levelsInProfile.map(Number).includes(id))
      : (initialValue ?? choices);
  // Undefined until the user changes the selection. Until then, `initial` applies, which changes
  // when the levels are loaded.
  const [edited, setEdited] = useState<LevelChoice[]>();
  const selected = edited ?? initial;

  const confirm = () => {
    selectionsHandler([...selected]);
    Router.close('selectTranslatorLevels');
  };
  const headingOf = ({ code }: LevelChoice) => {
    if (!genderEnabled) return undefined;
    if (code === 'male') return get('GENDER');
    return code === levels[0]?.code ? get('INTERPRETER_LEVELS') : undefined;
  };

  return (
    <PickerFrame title="INTERPRETERS" onDone={confirm}>
      <ChoiceList
        choices={choices}
        keyOf={keyOf}
        titleOf={levelTitle}
        isSelected={(choice) => selected.some((each) => isSame(each, choice))}
        onSelect={(choice) => setEdited(toggleLevel(selected, choice))}
        type="multiple"
        isLoading={isLoading}
        onRefresh={genderEnabled ? undefined : getTranslatorLevels}
        headingOf={headingOf}
      />
    </PickerFrame>
  );
}
