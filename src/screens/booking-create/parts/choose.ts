import type { Option } from '@/components';
import { AppStore } from '@/core/appStore';
import { Config, getInfo } from '@/core/config';
import { BOOKING_DURATIONS, type BookingTypeCode } from '@/core/constants';
import { Countries } from '@/core/constants/countries';
import { Router } from '@/core/router';
import { get, type TextKey } from '@/i18n';
import type { Language } from '@/store/languages/service';
import type { Person, TranslatorLevel } from '@/store/translators';

/*
 * The choices for the fields of an order. Each `choose…` function opens a picker screen and calls
 * its last argument with the user's choice. Back cancels.
 */

// Languages and countries.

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

/** The customer's own language, which is the target language of every order. */
export const ownLanguage = () =>
  getInfo('MULTI_TENANCY')
    ? AppStore.getState().user.tenant.default_to_language_id
    : Config.TO_LANGUAGE_ID;

/** The countries in which a language is spoken, as choices for the interpreter's dialect. */
export const countriesOf = (
  language: Language | null | undefined,
): (Option<string> & { code: string })[] =>
  ((language?.countries ?? []) as string[])
    .filter((code) => Object.hasOwn(Countries, code))
    .map((code) => ({ id: code, code, name: Countries[code] }));

// Customers and interpreters.

export const chooseInterpreters = (current: Person[], onChosen: (people: Person[]) => void) =>
  Router.open('selectTranslators', {
    pageParam: { type: 'multiple', initialValue: current, selectionsHandler: onChosen },
  });

/** Offers the customers in the user's own department. */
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

// Gender and qualification levels.

export type Gender = 'male' | 'female';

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

/** Levels without a translation are shown by the name that the server gives. */
export const levelTitle = ({ code, name = code }: LevelChoice) => get(code.toUpperCase()) || name;

/** The levels with these ids, as far as they have loaded. */
export const knownLevels = (ids: readonly number[]) =>
  AppStore.getState().translators.translatorLevels.filter(({ id }) => ids.includes(id));

export const chooseLevels = (
  current: InterpreterPreferences,
  onChosen: (preferences: InterpreterPreferences) => void,
) => {
  const known = knownLevels(current.levelIds);
  const unknown = current.levelIds.filter((id) => !known.some((level) => level.id === id));
  Router.open('selectTranslatorLevels', {
    initialValue: [
      ...genders().filter(({ code }) => current.genders.includes(code)),
      ...known,
      ...unknown.map((id) => ({ id, code: `${id}` })),
    ],
    selectionsHandler: (choices: LevelChoice[]) =>
      onChosen({
        genders: choices.filter(isGender).map(({ code }) => code),
        levelIds: choices.flatMap(({ id }) => id ?? []),
      }),
  });
};

// Duration and booking type.

export type Duration = (typeof BOOKING_DURATIONS)[number];

export const chooseDuration = (onChosen: (duration: Duration) => void) =>
  Router.open('selectDuration', { selectionsHandler: onChosen });

/** Whether a booking of this type takes place at an address. */
export const needsAddress = (type: BookingTypeCode) =>
  type === 'physical' || type === 'video_physical';

type TypeChoice = { code: BookingTypeCode; title: TextKey; description?: TextKey };

/** The booking types that this customer may order. */
export const bookingTypes = (allowed: readonly { booking_type?: string }[] = []): TypeChoice[] => {
  const isAllowed = (code: BookingTypeCode) =>
    allowed.some(({ booking_type }) => booking_type === code);
  const choices: (TypeChoice | false)[] = [
    { code: 'phone', title: 'TELEPHONE' },
    { code: 'physical', title: 'PHYSICAL' },
    isAllowed('video') && { code: 'video', title: 'JITSI', description: 'JITSI_DESCRIPTION' },
    isAllowed('video_skype') && {
      code: 'video_skype',
      title: 'OTHER_VIDEO_PLATFORMS',
      description: 'OTHER_VIDEO_PLATFORMS_DESCRIPTION',
    },
    isAllowed('video_physical') &&
      getInfo('BOOKING_VIDEO_PHYSICAL') && {
        code: 'video_physical',
        title: 'VIDEO_PHYSICAL',
        description: 'VIDEO_PHYSICAL_DESCRIPTION',
      },
  ];
  return choices.filter((choice) => choice !== false);
};
