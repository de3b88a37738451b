import { Router } from '@/core/router';
import { get } from '@/i18n';
import type { Language } from '@/store/languages/service';
import type { Person } from '@/store/translators';
import type { Duration, LevelChoice, Option } from './options';

/*
 * How a form asks for a choice. Each opens a scene over the form; going back from it changes nothing,
 * and a choice comes to the function given last.
 */

export const chooseLanguage = (
  current: Language | null | undefined,
  onChosen: (language: Language) => void,
) =>
  Router.open('selectLanguages', {
    pageParam: {
      type: 'single',
      selectedLanguages: current ? [current] : [],
      selectionsHandler: ([language]: Language[]) => language && onChosen(language),
    },
  });

export const chooseLanguages = (current: Language[], onChosen: (languages: Language[]) => void) =>
  Router.open('selectLanguages', {
    pageParam: {
      type: 'multiple',
      selectedLanguages: current,
      selectionsHandler: onChosen,
    },
  });

export const chooseInterpreters = (current: Person[], onChosen: (people: Person[]) => void) =>
  Router.open('selectTranslators', {
    pageParam: { type: 'multiple', initialValue: current, selectionsHandler: onChosen },
  });

/** Of the customer's own department. */
export const chooseColleague = (
  current: Person | null | undefined,
  onChosen: (colleague: Person) => void,
) =>
  Router.open('selectTranslators', {
    pageParam: {
      title: 'CUSTOMERS',
      isCustomer: true,
      type: 'single',
      initialValue: current ?? undefined,
      selectionsHandler: (answer: Person | Person[]) => {
        const [colleague] = [answer].flat();
        if (colleague) onChosen(colleague);
      },
    },
  });

export const chooseLevels = (current: LevelChoice[], onChosen: (levels: LevelChoice[]) => void) =>
  Router.open('selectTranslatorLevels', { initialValue: current, selectionsHandler: onChosen });

export const chooseDuration = (onChosen: (duration: Duration) => void) =>
  Router.open('selectDuration', { selectionsHandler: onChosen });

/** One of a list. Pressing the chosen one again gives it up, which counts only with `canBeNone`. */
export const chooseOne = <Choice extends Option>(
  choices: readonly Choice[],
  current: Choice | null | undefined,
  onChosen: (choice: Choice | undefined) => void,
  { canBeNone = false } = {},
) =>
  Router.open('selectChoices', {
    title: get('CHOOSE'),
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
) =>
  Router.open('selectChoices', {
    title: get('CHOOSE'),
    choices,
    initialChoices: current,
    pickerType: 'multiple',
    onFinish: (chosen: Choice[]) => onChosen(chosen.filter(({ name }) => name)),
  });
