import { BOOKING_DURATIONS } from '@/core/constants';
import { Router } from '@/core/router';
import type { Language } from '@/store/languages/service';
import type { Person } from '@/store/translators';
import {
  genders,
  isGender,
  knownLevels,
  type InterpreterPreferences,
  type LevelChoice,
} from './levels';

/*
 * Each function opens a picker for a field of an order. `onChosen` isn't called if the user goes
 * back.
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
    pageParam: { type: 'multiple', selectedLanguages: current, selectionsHandler: onChosen },
  });

export const chooseInterpreters = (current: Person[], onChosen: (people: Person[]) => void) =>
  Router.open('selectTranslators', {
    pageParam: { type: 'multiple', initialValue: current, selectionsHandler: onChosen },
  });

/** Opens a picker with the customers of the user's own department. */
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
      selectionsHandler: ([colleague]: Person[]) => colleague && onChosen(colleague),
    },
  });

export const chooseLevels = (
  current: InterpreterPreferences,
  onChosen: (preferences: InterpreterPreferences) => void,
) => {
  const known = knownLevels(current.levelIds);
  const unknownIds = current.levelIds.filter((id) => !known.some((level) => level.id === id));
  Router.open('selectTranslatorLevels', {
    initialValue: [
      ...genders().filter(({ code }) => current.genders.includes(code)),
      ...known,
      ...unknownIds.map((id) => ({ id, code: `${id}` })),
    ],
    selectionsHandler: (choices: LevelChoice[]) =>
      onChosen({
        genders: choices.filter(isGender).map(({ code }) => code),
        levelIds: choices.flatMap(({ id }) => id ?? []),
      }),
  });
};

export type Duration = (typeof BOOKING_DURATIONS)[number];

export const chooseDuration = (onChosen: (duration: Duration) => void) =>
  Router.open('selectDuration', { selectionsHandler: onChosen });
