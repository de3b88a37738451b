import { Router } from '@/core/router';
import { get } from '@/i18n';

/** Compare choices by `id`: the `name` depends on the user's language. */
export type Option<Id extends string | number = string | number> = { id: Id; name: string };

/** With `canBeNone`, the user can remove the current choice by pressing it again. */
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
