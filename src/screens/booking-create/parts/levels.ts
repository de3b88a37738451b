import { AppStore } from '@/core/appStore';
import { get } from '@/i18n';
import type { TranslatorLevel } from '@/store/translators';

type Gender = 'male' | 'female';

/** Levels are stored by id, because an id is known before the list of levels has loaded. */
export type InterpreterPreferences = { genders: Gender[]; levelIds: number[] };

/** A gender or a qualification level: one picker lists both. */
export type LevelChoice = { code: string; name?: string } & Partial<Omit<TranslatorLevel, 'code'>>;

export const genders = (): (LevelChoice & { code: Gender })[] => [
  { code: 'male', name: get('MALE_INTERPRETER') },
  { code: 'female', name: get('FEMALE_INTERPRETER') },
];

export const isGender = (choice: LevelChoice): choice is LevelChoice & { code: Gender } =>
  choice.code === 'male' || choice.code === 'female';

/** Returns "" if either gender is fine. */
export const requiredGender = (selected: readonly Gender[]) =>
  selected.length === 1 ? selected[0] : '';

/** The levels with these ids. Empty until the list of levels has loaded. */
export const knownLevels = (ids: readonly number[]) =>
  AppStore.getState().translators.translatorLevels.filter(({ id }) => ids.includes(id));

/** Returns the translated name of a level, or the server's name if there is no translation. */
export const levelTitle = ({ code, name = code }: LevelChoice) => get(code.toUpperCase()) || name;

/** The names of the chosen levels, and of the gender if only one is fine. */
export const preferenceNames = ({ genders: chosen, levelIds }: InterpreterPreferences) =>
  [
    ...genders().filter(({ code }) => code === requiredGender(chosen)),
    ...knownLevels(levelIds),
  ].map(levelTitle);
