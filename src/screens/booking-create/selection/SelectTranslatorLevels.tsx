import { useEffect, useState } from 'react';
import { AppStore } from '@/core/appStore';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { useActions, useStore } from '@/store/kit/useStore';
import { translators } from '@/store/translators';
import { isGender, levelTitle, type LevelChoice } from '../parts/choose';
import { ChoiceList } from './ChoiceList';
import { PickerFrame } from './PickerFrame';

type Props = {
  /** Without it, everything is chosen. */
  initialValue?: LevelChoice[] | null;
  selectionsHandler(choices: LevelChoice[]): void;
  /** Without genders the customer's own setting is what is chosen at first. */
  genderEnabled?: boolean;
};

const keyOf = ({ code }: LevelChoice) => code;

const genders = (): LevelChoice[] => [
  { code: 'male', name: get('MALE') },
  { code: 'female', name: get('FEMALE') },
];

/** A level that was chosen before its list had loaded is known by its id alone. */
const isSame = (one: LevelChoice, other: LevelChoice) =>
  one.code === other.code || (one.id !== undefined && one.id === other.id);

/** The choice after a press on one: the last gender stays, and so does the last level. */
export const toggleLevel = (chosen: readonly LevelChoice[], choice: LevelChoice): LevelChoice[] => {
  const others = chosen.filter((each) => !isSame(each, choice));
  if (others.length === chosen.length) return [...chosen, choice];
  return others.some((each) => isGender(each) === isGender(choice)) ? others : [...chosen];
};

/** Whom a customer asks for: men or women, and how qualified. */
export function SelectTranslatorLevels({
  initialValue,
  selectionsHandler,
  genderEnabled = true,
}: Props) {
  const { levels, isLoading } = useStore(({ translators }) => ({
    levels: translators.translatorLevels,
    isLoading: translators.loading,
  }));
  // As it was when they were asked, like all that their choice is compared with.
  const [customer] = useState(() => AppStore.getState().user.userDetails?.customer_data);
  const setting = customer?.translator_levels_setting;
  const { getTranslatorLevels } = useActions(translators);
  useEffect(() => void getTranslatorLevels(), [getTranslatorLevels]);

  const choices: LevelChoice[] = genderEnabled ? [...genders(), ...levels] : levels;
  const atFirst =
    !genderEnabled && setting
      ? levels.filter(({ id }) => setting.map(Number).includes(id))
      : (initialValue ?? choices);
  // Levels that arrive late change nothing of what somebody has chosen by then.
  const [changed, change] = useState<LevelChoice[]>();
  const selected = changed ?? atFirst;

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
        onChoose={(choice) => change(toggleLevel(selected, choice))}
        type="multiple"
        isLoading={isLoading}
        onRefresh={genderEnabled ? undefined : getTranslatorLevels}
        headingOf={({ code }) =>
          !genderEnabled
            ? undefined
            : code === 'male'
              ? get('GENDER')
              : code === levels[0]?.code
                ? get('INTERPRETER_LEVELS')
                : undefined
        }
      />
    </PickerFrame>
  );
}
