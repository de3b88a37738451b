import { BOOKING_DURATIONS, type BookingTypeCode } from '@/core/constants';
import { Config } from '@/core/config';
import { Countries } from '@/core/constants/countries';
import { getInfo } from '@/core/appHelpers';
import type { Id } from '@/core/http/endpoints';
import { get } from '@/i18n';
import type { Language } from '@/store/languages/service';
import type { TranslatorLevel } from '@/store/translators';

/** What lists to choose from hold. It is the id that says what was chosen: names follow the language. */
export type Option<Id extends string | number = string | number> = { id: Id; name: string };

export type Duration = (typeof BOOKING_DURATIONS)[number];

/** A gender or a qualification level: they are chosen in one list, and told apart by their code. */
export type LevelChoice = { code: string; name?: string } & Partial<Omit<TranslatorLevel, 'code'>>;

export const genders = (): LevelChoice[] => [
  { code: 'male', name: get('MALE_INTERPRETER') },
  { code: 'female', name: get('FEMALE_INTERPRETER') },
];

/** A level that the texts don't know is called what the back-end calls it. */
export const levelTitle = ({ code, name = code }: LevelChoice) => get(code.toUpperCase()) || name;

export const isGender = ({ code }: LevelChoice) => code === 'male' || code === 'female';

/** The one gender that is asked for, or "" when either may come. */
export const genderOf = (choices: LevelChoice[]): string => {
  const chosen = choices.filter(isGender);
  return chosen.length === 1 ? chosen[0].code : '';
};

export const levelsOf = (choices: LevelChoice[]) =>
  choices.filter((choice): choice is TranslatorLevel => !isGender(choice));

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

/** Whether people meet at an address. */
export const hasPlace = (type: BookingTypeCode) => type === 'physical' || type === 'video_physical';

export type TypeChoice = { code: BookingTypeCode; title: string; description?: string };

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
