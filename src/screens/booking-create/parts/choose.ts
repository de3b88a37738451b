import type { Option } from '@/components';
import { getInfo } from '@/core/appHelpers';
import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { BOOKING_DURATIONS, type BookingTypeCode } from '@/core/constants';
import { Countries } from '@/core/constants/countries';
import type { Id } from '@/core/http/endpoints';
import { Router } from '@/core/router';
import { get, type TextKey } from '@/i18n';
import type { Language } from '@/store/languages/service';
import type { Person, TranslatorLevel } from '@/store/translators';

/*
 * What there is to choose from, and how a form asks for it. Each `choose…` opens a scene over the form;
 * going back from it changes nothing, and a choice comes to the function given last.
 */

// Languages, and where people speak them.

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

/** The customer's own, into which everything is interpreted. */
export const ownLanguage = (tenant: { default_to_language_id: Id }) =>
  getInfo('MULTI_TENANCY') ? tenant.default_to_language_id : Config.TO_LANGUAGE_ID;

/** The countries and dialects that interpreters of a language can be asked from. */
export const countriesOf = (
  language: Language | null | undefined,
): (Option<string> & { code: string })[] =>
  ((language?.countries ?? []) as string[])
    .filter((code) => Object.hasOwn(Countries, code))
    .map((code) => ({ id: code, code, name: Countries[code] }));

// People.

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

// Men or women, and how qualified.

export type Gender = 'male' | 'female';

/** Levels go by their ids, which are known before their list has loaded. */
export type Wishes = { genders: Gender[]; levelIds: number[] };

/** A gender or a qualification level: they are chosen in one list, and told apart by their code. */
export type LevelChoice = { code: string; name?: string } & Partial<Omit<TranslatorLevel, 'code'>>;

export const genders = (): (LevelChoice & { code: Gender })[] => [
  { code: 'male', name: get('MALE_INTERPRETER') },
  { code: 'female', name: get('FEMALE_INTERPRETER') },
];

export const isGender = (choice: LevelChoice): choice is LevelChoice & { code: Gender } =>
  choice.code === 'male' || choice.code === 'female';

/** A level that the texts don't know is called what the back-end calls it. */
export const levelTitle = ({ code, name = code }: LevelChoice) => get(code.toUpperCase()) || name;

/** Of those ids, the levels that are known by now. */
export const knownLevels = (ids: readonly number[]) =>
  AppStore.getState().translators.translatorLevels.filter(({ id }) => ids.includes(id));

export const chooseLevels = (current: Wishes, onChosen: (wishes: Wishes) => void) => {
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

// How long, and how to meet.

export type Duration = (typeof BOOKING_DURATIONS)[number];

export const chooseDuration = (onChosen: (duration: Duration) => void) =>
  Router.open('selectDuration', { selectionsHandler: onChosen });

/** Whether people meet at an address. */
export const needsAddress = (type: BookingTypeCode) =>
  type === 'physical' || type === 'video_physical';

type TypeChoice = { code: BookingTypeCode; title: TextKey; description?: TextKey };

/** The ways to meet that a customer may order. */
export const bookingTypes = (allowed: readonly { booking_type?: string }[] = []): TypeChoice[] => {
  const may = (code: BookingTypeCode) => allowed.some(({ booking_type }) => booking_type === code);
  const choices: (TypeChoice | false)[] = [
    { code: 'phone', title: 'TELEPHONE' },
    { code: 'physical', title: 'PHYSICAL' },
    may('video') && { code: 'video', title: 'JITSI', description: 'JITSI_DESCRIPTION' },
    may('video_skype') && {
      code: 'video_skype',
      title: 'OTHER_VIDEO_PLATFORMS',
      description: 'OTHER_VIDEO_PLATFORMS_DESCRIPTION',
    },
    may('video_physical') &&
      getInfo('BOOKING_VIDEO_PHYSICAL') && {
        code: 'video_physical',
        title: 'VIDEO_PHYSICAL',
        description: 'VIDEO_PHYSICAL_DESCRIPTION',
      },
  ];
  return choices.filter((choice) => choice !== false);
};
